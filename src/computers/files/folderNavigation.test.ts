/*
 * Tests the way back through folder screens by chaining real routes: each place is read from the
 * route that the previous one produced, so writing and reading the params are checked together.
 */
import type { Route } from '@/navigation/openRoutes';
import { readFolderPlace, routeToFolder, stepBackTo } from './folderNavigation';

const placeOf = (route: Route) => readFolderPlace(typeof route === 'string' ? {} : (route.params ?? {}));
const openFolders = (paths: string[], from = readFolderPlace({})) =>
  paths.reduce((place, path) => placeOf(routeToFolder(place, path)), from);

// In the third case "a/b" isn't directly inside "x", so `stack` falls to 0 and only `root`, which
// is 2, leads back.
test.each<[string, string[], string, object]>([
  ['to a folder two levels up', ['a', 'a/b', 'a/b/c'], 'a', { closeScreens: 2 }],
  ['to the root', ['a', 'a/b', 'a/b/c'], '', { closeScreens: 3 }],
  ['to the root, from a folder that was opened directly', ['x', 'a/b'], '', { closeScreens: 2 }],
  ['to the open folder itself', ['a'], 'a', { closeScreens: 0 }],
])('going back %s', (_, folders, target, step) =>
  expect(stepBackTo(openFolders(folders), target)).toEqual(step),
);

// Without a `root` param nothing is known to be open below.
test('a folder opened by a link is replaced by its parent folder', () => {
  const linkedFolder = readFolderPlace({ path: 'a/b', sort: 'size' });
  const step = stepBackTo(linkedFolder, 'a');
  expect('replaceWith' in step && placeOf(step.replaceWith)).toEqual({
    path: 'a',
    sort: 'size',
    stack: 0,
    root: null,
  });
});
