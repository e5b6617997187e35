import { type WorkspaceFilesFilter, workspaceFileGroups } from './workspaceFileGroups';

const FILES = [
  { file_id: 'a', name: 'song.mp3', modified: '2024-03-18T12:00:00Z', source_conversation_id: 'chat' },
  { file_id: 'b', name: 'Plan', mime_type: 'image/heic', modified: 'soon' },
  { file_id: 'c', name: 'plan.SVG', modified: '2024-03-20T11:00:00Z' },
  { file_id: 'd', name: 'plan.mkv', modified: '2024-03-20T12:00:00Z', source_conversation_id: 'chat' },
];

beforeEach(() => jest.useFakeTimers({ now: new Date(2024, 2, 20, 18) }));
afterEach(() => jest.useRealTimers());

test.each<[string, WorkspaceFilesFilter, string]>([
  ['all', {}, 'today: d c | week: a | older: b'],
  ['by name', { search: ' PLAN ' }, 'today: d c | older: b'],
  ['pictures', { kind: 'images' }, 'today: c | older: b'],
  ['other files', { kind: 'docs' }, 'week: a'],
  ['of a chat whose list of files is still loading', { source: 'chat' }, 'today: d | week: a'],
  ['of a chat', { source: 'chat', sourceFiles: new Set(['b', 'd']) }, 'today: d | older: b'],
])('files grouped by age: %s', (_, filter, expected) => {
  const groups = workspaceFileGroups(FILES, filter);
  expect(
    groups.map(({ key, data }) => `${key}: ${data.map((one) => one.file_id).join(' ')}`).join(' | '),
  ).toBe(expected);
});
