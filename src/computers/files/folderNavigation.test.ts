import type { Route } from '@/navigation/openRoutes';
import { readFolderPlace, routeToFolder, stepBackTo } from './folderNavigation';

const placeOf = (route: Route) => readFolderPlace(typeof route === 'string' ? {} : (route.params ?? {}));
const enter = (paths: string[], from = readFolderPlace({})) =>
  paths.reduce((place, path) => placeOf(routeToFolder(place, path)), from);

test.each<[string, string[], string, object]>([
  ['one level', ['a', 'a/b', 'a/b/c'], 'a', { closeScreens: 2 }],
  ['to the root', ['a', 'a/b', 'a/b/c'], '', { closeScreens: 3 }],
  ['past a folder that was jumped to', ['x', 'a/b'], '', { closeScreens: 2 }],
  ['nowhere', ['a'], 'a', { closeScreens: 0 }],
])('back %s', (_, entered, target, step) => expect(stepBackTo(enter(entered), target)).toEqual(step));

test('a folder that was opened by itself gives its place to those around it', () => {
  const alone = readFolderPlace({ path: 'a/b', sort: 'size' });
  const step = stepBackTo(alone, 'a');
  expect('replaceWith' in step && placeOf(step.replaceWith)).toEqual({
    path: 'a',
    sort: 'size',
    stack: 0,
    root: null,
  });
});
