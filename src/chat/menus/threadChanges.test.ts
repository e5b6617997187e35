/*
 * Checks that changes to the chat list show at once and are taken back when the server refuses
 * them. The tests fill the `threads` query by hand and look at the cache before and after the
 * request. The later ones cover what goes beyond the list: titles that couldn't be saved, and a
 * chat that is already gone.
 */
import { QueryClient } from '@tanstack/react-query';
import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import type { ThreadItem, ThreadsPage } from '@/conversations/threads/threadRecords';

const service = liveService();

/**
 * The chat and the room share the id 7 on purpose. An edit that compared ids alone would change
 * both.
 */
const chat: ThreadItem = { id: 7, kind: 'chat', title: 'Boats', unread: 2 };
const room: ThreadItem = { id: 7, kind: 'room', title: 'Ben', unread: 1 };
const page: ThreadsPage = { threads: [chat, room], unread_total: 3 };

type Changes = typeof import('./threadChanges');
const silent = () => {};

/** Nobody is signed in, so the server refuses every change. */
test.each<[string, (changes: Changes, client: QueryClient) => Promise<unknown>, Partial<ThreadItem> | null]>([
  ['pinned', ({ setThreadPinned }, client) => setThreadPinned(client, chat, true, silent), { pinned: true }],
  [
    'moved to a project',
    ({ setThreadProject }, client) => setThreadProject(client, chat, 'p1'),
    { project_id: 'p1' },
  ],
  ['renamed', ({ renameThread }, client) => renameThread(client, chat, 'Ships', silent), { title: 'Ships' }],
  ['deleted', ({ deleteThreads }, client) => deleteThreads(client, [chat]), null],
])(
  'chat 7 is %s at once, but not room 7, and the change is undone when the server refuses it',
  async (_, change, patch) => {
    const client = new QueryClient();
    const shown = () => client.getQueryData<ThreadsPage>(['threads'])?.threads;
    client.setQueryData(['threads'], page);

    // The refusal is swallowed here, since this test is about the cache and not about the error.
    const done = change(require('./threadChanges'), client).catch(() => {});
    // Gives the optimistic edit time to reach the cache while the answer of the server is still
    // awaited.
    await new Promise(setImmediate);
    expect(shown()).toEqual(patch ? [{ ...chat, ...patch }, room] : [room]);
    await done;
    // The whole list must be back, including the order and the deleted chat.
    expect(shown()).toEqual(page.threads);
  },
);

test('the pin of a room is undone when the server refuses it', async () => {
  const app = await startClient(service.origins().international, 'anna@example.com', { follows: false });
  // The status is 200, so the refusal shows only in the body. It must still reject and undo the
  // pin.
  await service.fail({ path: '/rooms/7/pin', method: 'POST', status: 200, body: { success: false } });
  const { setThreadPinned }: Changes = require('./threadChanges');
  const client = new QueryClient();
  client.setQueryData(['threads'], page);
  await expect(setThreadPinned(client, room, true, silent)).rejects.toThrow();
  expect(client.getQueryData(['threads'])).toEqual(page);
  app.leave();
});

test("a new title that couldn't be saved is remembered until a title is saved", async () => {
  const { api }: typeof import('@/api/api') = require('@/api/api');
  const { unsavedTitleOf }: typeof import('@/conversations/threads/unsavedTitles') =
    require('@/conversations/threads/unsavedTitles');
  const { renameThread }: Changes = require('./threadChanges');
  // Each call gets a new client, so the remembered title can't come from the query cache.
  const rename = () => renameThread(new QueryClient(), chat, 'Ships', silent);
  await expect(rename()).rejects.toThrow();
  expect(unsavedTitleOf('7')).toBe('Ships');
  jest.spyOn(api, 'renameConversation').mockResolvedValue(undefined);
  await rename();
  expect(unsavedTitleOf('7')).toBeUndefined();
});

test('deleting a chat that another device has already deleted succeeds and clears the cache', async () => {
  const { api }: typeof import('@/api/api') = require('@/api/api');
  const { ApiError }: typeof import('@/api/request/apiError') = require('@/api/request/apiError');
  // A 404 means that the goal has been reached. The chat must not be reported as refused, and its
  // cached conversation must go as well.
  jest.spyOn(api, 'deleteConversation').mockRejectedValue(new ApiError(404, 'Conversation not found'));
  const { deleteThreads }: Changes = require('./threadChanges');
  const client = new QueryClient();
  client.setQueryData(['bot-conversation', '7'], { id: '7', title: 'Boats' });
  expect(await deleteThreads(client, [chat])).toEqual([]);
  expect(client.getQueryData(['bot-conversation', '7'])).toBeUndefined();
});
