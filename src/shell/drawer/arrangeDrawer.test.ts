/*
 * Checks how chats and projects are spread over the drawer, using one set of projects and threads
 * with the sections open or closed. The lists are compared as short texts of ids and section
 * names, so that a failure shows the whole order at once.
 */
import type { Project } from '@/api/endpoints/work/projects';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { arrangeDrawer } from './arrangeDrawer';
import type { DrawerEntry } from './drawerEntries';
import { shownInFolder } from './projects/shownInFolder';

const chat = (id: string, fields: Partial<ThreadItem> = {}): ThreadItem => ({ id, kind: 'chat', ...fields });
/**
 * Sections stand in parentheses, threads and projects as bare ids: "(pinned) ai kept".
 */
const listOf = (entries: readonly DrawerEntry[]) =>
  entries
    .map((entry) => {
      if (entry.kind === 'thread') return entry.thread.id;
      return entry.kind === 'project' ? entry.project.id : `(${entry.kind})`;
    })
    .join(' ');
/**
 * A folder that doesn't exist gives an empty text instead of an error.
 */
const ids = (items: readonly { id: unknown }[] = []) => items.map(({ id }) => id).join(' ');

/**
 * The time of `p2` has an offset: 10:00+08:00 is 02:00 UTC, so `p0` at 09:00 is expected before
 * it, although `p2` would be the later one if compared as text. `p5` is the sixth by last use and
 * gets no folder. `old` has the latest date but is archived, so it doesn't appear.
 */
const projects: Project[] = [
  { id: 'p0', updated_at: '2026-05-01 09:00:00' },
  // The newest chat belongs to this project, so the project counts as used last.
  { id: 'p1', updated_at: '2020-01-01' },
  { id: 'p2', last_at: '2026-05-01T10:00:00+08:00' },
  { id: 'p3', last_at: '2026-04-03' },
  { id: 'p4', last_at: '2026-04-02' },
  { id: 'p5', last_at: '2026-04-01' },
  { id: 'kept', pinned: true },
  { id: 'old', archived: true, last_at: '2026-06-01' },
];

/**
 * The id `a` occurs twice, as a chat and as a room: the two must not be taken for one. `file` is
 * expected in no list, because of its `context_kind`.
 */
const threads = [
  chat('ai', { kind: 'ai', pinned: true, project_id: 'p1', unread: 2 }),
  chat('a', { project_id: 'p1', last_at: '2026-05-01 10:00:00' }),
  chat('b', { project_id: 'p1', last_at: '2026-05-02 10:00:00', pinned: true }),
  chat('c', { project_id: 'p5' }),
  chat('d', { project_id: 'kept' }),
  chat('e', { pinned: true, unread: 1 }),
  chat('a', { kind: 'room', unread: 4 }),
  chat('file', { context_kind: 'file' }),
];
const arranged = (open: { pinned: boolean; projects: boolean }) => arrangeDrawer({ threads }, projects, open);

// `ai` belongs to `p1` but stays at the top, hence 1 outside; `b` is pinned too, yet is filed.
// Pinned unread is 2 of `ai` and 1 of `e`.
test('chats of the shown projects are in folders, the others in the list', () => {
  const { entries, folders, pinnedUnread, friendsUnread } = arranged({ pinned: true, projects: true });
  expect({
    list: listOf(entries),
    folder: ids(folders.chats.get('p1')),
    outside: folders.pinnedOutside.get('p1'),
    unread: [pinnedUnread, friendsUnread],
  }).toEqual({
    list: '(pinned) ai kept e (projects) (new project) p1 p0 p2 p3 p4 (recents) (remote history notice) c a',
    folder: 'b a',
    outside: 1,
    unread: [3, 4],
  });
});

// Without folders `c` and `d` move to the list, while the pinned `ai`, `b` and `e` are hidden with
// their section. They can still be picked.
test('chats of projects in a closed section are in the list', () => {
  const { entries, pickable } = arranged({ pinned: false, projects: false });
  expect(listOf(entries)).toBe('(pinned) (projects) (recents) (remote history notice) a c d a');
  expect(ids(pickable)).toBe('ai b e a c d a');
});

// Chat 6 is added after the first five; chat 2 is among them already and isn't repeated.
test('a folder shows its five newest chats and the open one', () => {
  const eight = Array.from({ length: 8 }, (_, index) => chat(String(index)));
  expect(ids(shownInFolder(eight, 'chat:6'))).toBe('0 1 2 3 4 6');
  expect(ids(shownInFolder(eight, 'chat:2'))).toBe('0 1 2 3 4');
});
