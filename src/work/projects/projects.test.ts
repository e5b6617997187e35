/*
 * Tests projects in two ways: search, chat rows and message previews are checked as plain
 * functions, and deletion, creation, renaming and added texts run against a test service. That
 * service can be told to refuse a request or to lose its response. Those tests then compare what
 * the client reports with what the server really holds, mostly to show that a repeated attempt has
 * no double effect.
 */
import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import type { Project } from '@/api/endpoints/work/projects';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { nameText } from '@/lib/readers';
import { lastMessageText, projectChatRows } from './projectChatRows';
import { findProjects } from './projectOrder';

const service = liveService();

test.each([
  ['', ['Boat', 'boathouse', 'Garden', 'New']],
  ['  ', ['Boat', 'boathouse', 'Garden', 'New']],
  [' BOAT ', ['Boat', 'boathouse']],
  ['sea', []],
])('a search for "%s" finds projects by name, most recent activity first', (text, expected) => {
  // "boathouse" counts with its `last_at` in March although its `updated_at` is later, so "Boat"
  // with April precedes it. "New" has no time and comes last. The word "sea" occurs only in a
  // description, which the search ignores.
  const projects: Project[] = [
    { id: '1', name: 'New' },
    { id: '2', name: 'boathouse', last_at: '2026-03-01T10:00:00', updated_at: '2026-09-01T10:00:00' },
    { id: '3', name: 'Garden', created_at: '2026-02-01 10:00:00', description: 'by the sea' },
    { id: '4', name: 'Boat', updated_at: '2026-04-01T10:00:00' },
  ];
  expect(findProjects(projects, text).map(({ name }) => name)).toEqual(expected);
});

test('the state of a chat comes from the list of threads, or else from the project', () => {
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
  const rowStates = rows.map(({ chat, isReplying, unread, isAssistant }) => [
    chat.id,
    isReplying,
    unread,
    isAssistant,
  ]);
  // "main" replies only because its id is in the streaming set. The thread of "a" is replying,
  // which hides its 5 unread messages. The thread of "b" overrules the project's `is_streaming`.
  // "c" has no thread, so the project's values count. "d" matches only a room, which is skipped,
  // so it keeps 3 instead of 9.
  expect(rowStates).toEqual([
    ['main', true, 0, true],
    ['a', true, 0, false],
    ['b', false, 4, false],
    ['c', true, 0, false],
    ['d', false, 3, false],
  ]);
});

test('the last message of a chat is shown as plain text, also if the server has cut it off', () => {
  const message = 'Two of them:\n\n- [coast.jpg](/api/files?path=coast.jpg)\n- [boat.svg](/api/fi';
  // The second link breaks off inside its address, so only its label may remain, just as with the
  // complete link before it.
  expect(lastMessageText({ id: 'a', last_msg: message })).toBe('Two of them: coast.jpg boat.svg');
  expect(lastMessageText({ id: 'a', last_msg: 'Here it is: [演示文稿]' })).toBe('Here it is: [Slides]');
  // The card ends within `steps` and lacks its closing tag. The escaped quotes in the title must
  // not be taken for its end.
  const card = '<qelbuild>{"jobId":"1","resourceType":"file","title":"Tide \\"table\\"","steps":[{"to';
  expect(lastMessageText({ id: 'a', last_msg: `Done.\n\n${card}` })).toBe('Done. [File] Tide "table"');
});

test('deleting projects deletes their chats but not the assistant, and undoes what the server refuses', async () => {
  const app = await startClient(service.origins().international, undefined, { follows: false });
  const { deleteProjects }: typeof import('./deleteProjects') = require('./deleteProjects');
  const files: typeof import('@/cache/messages/messageFiles') = require('@/cache/messages/messageFiles');
  // The spy has to be in place before the deletion starts; it records the ids of the chats whose
  // cached messages are deleted.
  const forget = jest.spyOn(files, 'deleteCachedAiMessages');
  const { api, queryClient } = app;
  const threads = () => queryClient.getQueryData<ThreadsPage>(['threads'])?.threads ?? [];

  const page = await api.getThreads(300);
  const assistant = page.threads.find(({ kind }) => kind === 'ai');
  // `deleteProjects` looks up the chats in this cached list, so it has to be filled first.
  queryClient.setQueryData(['threads'], page);
  const projects = (await api.listProjectsPage()).projects ?? [];
  // The first match will be refused by the server and the others deleted. The assistant's project
  // is included to show that the assistant outlives it.
  const [refusedProject, ...deletedProjects] = projects.filter(
    ({ id, name }) => name === 'Lisbon' || name === 'Boat' || id === assistant?.project_id,
  );
  // The assistant is left out, as it stays when its project is deleted.
  const chatsOf = (of: readonly Project[]) =>
    page.threads.filter(({ project_id, kind }) => kind !== 'ai' && of.some(({ id }) => id === project_id));
  await service.fail({ path: `/projects/${refusedProject?.id}`, method: 'DELETE', status: 500, times: 9 });

  const deletion = deleteProjects(queryClient, [
    ...(refusedProject ? [refusedProject] : []),
    ...deletedProjects,
  ]);
  // Lets the cache edits run while the deletion is still pending. At this point the chats of the
  // refused project are gone from the list too.
  await new Promise(setImmediate);
  expect(threads()).toHaveLength(
    page.threads.length - chatsOf([...(refusedProject ? [refusedProject] : []), ...deletedProjects]).length,
  );
  expect(await deletion).toEqual([refusedProject]);

  const remaining = await api.getThreads(300);
  // On the server, only the chats of the projects that were really deleted are missing.
  expect(remaining.threads).toHaveLength(page.threads.length - chatsOf(deletedProjects).length);
  expect(remaining.threads.find(({ kind }) => kind === 'ai')).toMatchObject({
    id: assistant?.id,
    project_id: null,
  });
  // Nothing may be forgotten for the refused project, whose chats still exist. Both sides are
  // sorted because the order of the calls doesn't matter.
  expect(forget.mock.calls.map(([id]) => id).sort()).toEqual(
    chatsOf(deletedProjects)
      .map(({ id }) => id)
      .sort(),
  );
  app.leave();
});

test.each([
  ['the drawer', 'Kites', ['projects'] as const],
  ['the projects page', 'Boats  here', ['projects', 'all'] as const],
])('a project whose response was lost is created only once: from %s', async (_, name, listKey) => {
  const { api, queryClient, leave } = await startClient(service.origins().international);
  const { createProject }: typeof import('./createProject') = require('./createProject');
  // Compares with the result of `nameText`, because the typed name can contain a double space, as
  // in "Boats  here".
  const named = async () =>
    (await api.listProjects()).projects?.filter((one) => one.name === nameText(name)) ?? [];
  // A project of the same name exists beforehand and is in the cached list, so the name alone
  // can't show whether the lost request created one.
  await api.createProject(name);
  queryClient.setQueryData(listKey, await api.listProjects());
  const call = { path: '/projects', method: 'POST' };
  await service.fail({ ...call, drop: true }, { ...call, drop: 1 });
  await expect(createProject(queryClient, name)).rejects.toThrow();
  const made = await createProject(queryClient, name);
  const all = await named();
  // Two are expected: the one made directly and the one from both `createProject` calls together.
  // The returned id must be among them.
  expect([all.length, all.some(({ id }) => id === made.id)]).toEqual([2, true]);
  leave();
});

// Each request takes effect although its response is dropped, so the client must report success:
// the new name for the change, and an empty list of failures for the deletion.
test('renaming and deleting work although their responses are lost', async () => {
  const { api, queryClient, leave } = await startClient(service.origins().international);
  const { deleteProjects }: typeof import('./deleteProjects') = require('./deleteProjects');
  const project = await api.createProject('Rafts');
  await service.fail(
    { path: `/projects/${project.id}`, method: 'PATCH', drop: 1 },
    { path: `/projects/${project.id}`, method: 'DELETE', drop: 1 },
  );
  expect(await api.updateProject(project.id, { name: 'Canoes' })).toMatchObject({ name: 'Canoes' });
  expect(await deleteProjects(queryClient, [project])).toEqual([]);
  leave();
});

test('a text whose response was lost is added only once, and isn’t confused with another text', async () => {
  const { api, leave } = await startClient(service.origins().international, undefined, { follows: false });
  const { addProjectText }: typeof import('./addProjectText') = require('./addProjectText');
  const { id } = await api.createProject('Garden');
  const text = { path: '/projects/*/text', method: 'POST' };
  const record = { path: `/projects/${id}`, method: 'GET' };
  await service.fail({ ...text, drop: 1 });
  // This call must not reject, although the response to its first request is lost.
  await addProjectText(id, 'Seeds', 'Tea');
  // The server drops the response and then refuses to list the files, so the client can't know whether the
  // text was added.
  await service.fail({ ...text, drop: 1 }, record, { ...record, status: 400 });
  // Has the same title as the text before and differs only in its content, so a comparison of
  // titles would wrongly find it already added.
  await expect(addProjectText(id, 'Seeds', 'Pea')).rejects.toThrow();
  await addProjectText(id, 'Seeds', 'Pea');
  // One file for "Tea" and one for "Pea"; a repeated upload would make it three.
  expect((await api.getProject(id)).files).toHaveLength(2);
  leave();
});

test('a text whose response was lost before the app ended is added only once after the restart', async () => {
  // Both runs of the app load their modules through this function, after their client has started.
  const start = async () => ({
    ...(await startClient(service.origins().international, undefined, { follows: false })),
    ...(require('./addProjectText') as typeof import('./addProjectText')),
    ...(require('@/composer/drafts/composerDrafts') as typeof import('@/composer/drafts/composerDrafts')),
  });
  const before = await start();
  const { id } = await before.api.createProject('Pond');
  const record = { path: `/projects/${id}`, method: 'GET' };
  await service.fail({ path: '/projects/*/text', method: 'POST', drop: 1 }, record, {
    ...record,
    status: 400,
  });
  await expect(before.addProjectText(id, 'Seeds', 'Tea')).rejects.toThrow();
  // The next start can restore only what has been written, so this is awaited before leaving.
  await before.draftsWritten();
  before.leave();

  const after = await start();
  await after.restoreComposerDrafts();
  await after.addProjectText(id, 'Seeds', 'Tea');
  // The attempt before the restart had already added the text, so the second one must not add
  // another.
  expect((await after.api.getProject(id)).files).toHaveLength(1);
  after.leave();
});
