/*
 * Checks which drawer entry is marked for a path and its parameters, and which project counts as
 * open. The cases include ids that are missing, repeated or followed by a further segment.
 */
import { drawerPlaceOf, openProjectOf, type RouteParams } from './drawerPlaces';

test.each<[string, RouteParams, string | null]>([
  ['/assistant', {}, 'assistant'],
  ['/assistant', { id: 'main' }, 'assistant'],
  ['/assistant', { id: '42' }, 'chat:42'],
  ['/assistant', { id: ['1', '2'] }, 'assistant'],
  ['/room', { rid: '7' }, 'room:7'],
  ['/room', {}, null],
  ['/community/post/9', {}, 'friends'],
  ['/skills', {}, 'customize'],
  ['/skill/3', {}, 'customize'],
  ['/chat/42', {}, 'chat:42'],
  ['/chat/42/details', {}, null],
  ['/rooms/7', {}, 'room:7'],
  ['/settings', {}, null],
])('the drawer marks the current page: %s %o', (path, params, place) => {
  expect(drawerPlaceOf(path, params, 'main')).toBe(place);
});

// `/projects` begins like a project page, but is the list and has no open project.
test('the open project is found on both kinds of project pages', () => {
  const open = [
    openProjectOf('/project', { id: 'p1' }),
    openProjectOf('/project/p2', {}),
    openProjectOf('/projects', { id: 'p3' }),
  ];
  expect(open).toEqual(['p1', 'p2', null]);
});
