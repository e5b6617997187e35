/*
 * Walks into folders by routes and checks the way back, with each place parsed from the route
 * before it, so the params must survive the round trip.
 */
import type { Route } from '@/navigation/openRoutes';
import { readFolderPlace, routeBackTo, routeInto } from './folderSteps';

const placeOf = (route: Route) => readFolderPlace(typeof route === 'string' ? {} : (route.params ?? {}));
const enter = (paths: string[], from = readFolderPlace({})) =>
  paths.reduce((place, path) => placeOf(routeInto(place, path)), from);

// Going from "x" to "a/b" skips a level: `stack` restarts at 0 while `root` counts to 2, hence two
// screens to close.
test.each<[string, string[], string, object]>([
  ['one level', ['a', 'a/b', 'a/b/c'], 'a', { close: 2 }],
  ['to the root', ['a', 'a/b', 'a/b/c'], '', { close: 3 }],
  ['past a folder that was jumped to', ['x', 'a/b'], '', { close: 2 }],
  ['nowhere', ['a'], 'a', { close: 0 }],
])('back %s', (_, entered, target, way) => expect(routeBackTo(enter(entered), target)).toEqual(way));

// The order "size" must carry over to the parent.
test('a folder that was opened by itself gives its place to those around it', () => {
  const alone = readFolderPlace({ path: 'a/b', sort: 'size' });
  const way = routeBackTo(alone, 'a');
  expect('instead' in way && placeOf(way.instead)).toEqual({ path: 'a', sort: 'size', stack: 0, root: null });
});
