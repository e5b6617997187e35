import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import type { Project } from '@/api/endpoints/work/projects';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { projectChatRows } from './projectChatRows';
import { findProjects } from './projectOrder';

const service = liveService();

test.each([
  ['', ['Boat', 'boathouse', 'Garden', 'New']],
  ['  ', ['Boat', 'boathouse', 'Garden', 'New']],
  [' BOAT ', ['Boat', 'boathouse']],
  ['sea', []],
])('a search for "%s" finds the projects by name, the liveliest first', (text, expected) => {
  const projects: Project[] = [
    { id: '1', name: 'New' },
    { id: '2', name: 'boathouse', last_at: '2026-03-01T10:00:00', updated_at: '2026-09-01T10:00:00' },
    { id: '3', name: 'Garden', created_at: '2026-02-01 10:00:00', description: 'by the sea' },
    { id: '4', name: 'Boat', updated_at: '2026-04-01T10:00:00' },
  ];
  expect(findProjects(projects, text).map(({ name }) => name)).toEqual(expected);
});

test('the thread list knows better than the project how a chat is doing', () => {
  const rows = projectChatRows(
    [
      { id: 'main' },
      { id: 'a', unread: 1 },
      { id: 'b', is_streaming: true, unread: 2 },
      { id: 'c', is_streaming: true, unread: 2 },
      { id: 'd', unread: 3 },
    ],
    [
      { id: 'd', kind: 'room', unread: 9 },
      { id: 'main', kind: 'ai' },
      { id: 'a', kind: 'chat', replying: true, unread: 5 },
      { id: 'b', kind: 'chat', unread: 4 },
    ],
    new Set(['main']),
  );
  const said = rows.map(({ chat, live, unread, canPick }) => [chat.id, live, unread, canPick]);
  expect(said).toEqual([
    ['main', true, 0, false],
    ['a', true, 0, true],
    ['b', false, 4, true],
    ['c', true, 0, true],
    ['d', false, 3, true],
  ]);
});

test('projects go with their chats, but not with the assistant; one that the server keeps comes back', async () => {
  const app = await startClient(service.origins().international, undefined, { follows: false });
  const { deleteProjects }: typeof import('./deleteProjects') = require('./deleteProjects');
  const files: typeof import('@/cache/messages/messageFiles') = require('@/cache/messages/messageFiles');
  const forget = jest.spyOn(files, 'deleteCachedAiMessages');
  const { api, queryClient } = app;
  const threads = () => queryClient.getQueryData<ThreadsPage>(['threads'])?.threads ?? [];

  const page = await api.getThreads(300);
  const assistant = page.threads.find(({ kind }) => kind === 'ai');
  queryClient.setQueryData(['threads'], page);
  const projects = (await api.listProjectsPage()).projects ?? [];
  const [kept, ...going] = projects.filter(
    ({ id, name }) => name === 'Lisbon' || name === 'Boat' || id === assistant?.project_id,
  );
  const chatsOf = (of: readonly Project[]) =>
    page.threads.filter(({ project_id, kind }) => kind !== 'ai' && of.some(({ id }) => id === project_id));
  await service.fail({ path: `/projects/${kept?.id}`, method: 'DELETE', status: 500, times: 9 });

  const deletion = deleteProjects(queryClient, [...(kept ? [kept] : []), ...going]);
  await new Promise(setImmediate);
  expect(threads()).toHaveLength(page.threads.length - chatsOf([...(kept ? [kept] : []), ...going]).length);
  expect(await deletion).toEqual([kept]);

  const left = await api.getThreads(300);
  expect(left.threads).toHaveLength(page.threads.length - chatsOf(going).length);
  expect(left.threads.find(({ kind }) => kind === 'ai')).toMatchObject({
    id: assistant?.id,
    project_id: null,
  });
  expect(forget.mock.calls.map(([id]) => id).sort()).toEqual(
    chatsOf(going)
      .map(({ id }) => id)
      .sort(),
  );
  app.leave();
});
