import type { ServerResponse } from 'node:http';
import { type FeedModules, loadFeed } from '@test/feedModules';
import { quickTime } from '@test/quickTime';
import { recordingServer } from '@test/recordingServer';

const server = recordingServer();
const time = quickTime();
let app: FeedModules;

beforeEach(async () => {
  app = await loadFeed();
});
afterEach(() => app.feed.end());

const thread = {
  id: 'c',
  kind: 'chat',
  is_streaming: true,
  replying: true,
  unread: 2,
  last_msg: 'Old',
  last_at: '2024-03-05 10:00:00',
};
const shown = () => app.cachedThreads(app.feed)?.threads[0];

test('changes that follow each other quickly are read together', async () => {
  server.answer({ body: { threads: [thread] } });
  for (let change = 0; change < 3; change += 1) {
    app.handleEnvelope(app.feed, { type: 'threads_changed' });
    jest.advanceTimersByTime(30);
  }
  expect(server.received).toEqual([]);
  jest.advanceTimersByTime(50);
  await time.until(shown, 0);
  expect(server.received).toHaveLength(1);
});

test('a change while offline is loaded when the network is back', async () => {
  const {
    onlineManager,
    QueryObserver,
  }: typeof import('@tanstack/react-query') = require('@tanstack/react-query');
  server.answer({ body: { threads: [thread] } });
  app.queries.mount();
  const stop = new QueryObserver(app.queries, { ...app.threadsQuery, staleTime: 30_000 }).subscribe(() => {});
  await time.until(shown);
  onlineManager.setOnline(false);
  app.handleEnvelope(app.feed, { type: 'threads_changed' });
  jest.advanceTimersByTime(100);
  server.answer({ body: { threads: [] } });
  onlineManager.setOnline(true);
  await time.until(() => app.cachedThreads(app.feed)?.threads.length === 0);
  stop();
  app.queries.unmount();
});

test("a list that was requested earlier doesn't undo later changes", async () => {
  let answer = () => {};
  const late = (_: unknown, response: ServerResponse) => {
    answer = () => response.end(JSON.stringify({ threads: [thread] }));
  };
  server.answer(late, { body: { threads: [{ ...thread, last_at: '2024-03-05 10:02:00' }] } });
  const first = app.queries.fetchQuery(app.threadsQuery);
  await time.until(() => server.received.length);
  jest.advanceTimersByTime(10);
  app.markThreadIdle(app.feed, 'c');
  app.noteThreadRead(app.queries, 'c');
  app.patchThreadPreview(app.feed, 'c', 'New', '2024-03-05T10:01:00Z');
  const others = [
    app.refreshThreads(app.feed, { force: true }),
    app.refreshThreads(app.feed, { force: true }),
  ];
  answer();
  await first;
  expect(shown()).toMatchObject({ is_streaming: false, replying: false, unread: 0, last_msg: 'New' });

  // Callers during a read share one further read, whose response counts.
  await Promise.all(others);
  expect(server.received).toHaveLength(2);
  expect(shown()).toMatchObject({ is_streaming: true, unread: 2, last_msg: 'Old' });
  app.noteThreadRead(app.queries, 'c');
  expect(shown()).toMatchObject({ unread: 0 });
});

test('chats that are being deleted do not come back with a list that still has them', async () => {
  const { optimistic }: typeof import('@/cache/optimistic') = require('@/cache/optimistic');
  const { dropThreads }: typeof import('@/cache/cacheEdits') = require('@/cache/cacheEdits');
  server.answer({ body: { threads: [thread] } });
  await app.refreshThreads(app.feed);
  let deleted = () => {};
  const deletion = optimistic(app.queries, [dropThreads(({ id }) => id === 'c')], () => {
    return new Promise<void>((resolve) => {
      deleted = resolve;
    });
  });
  await app.refreshThreads(app.feed);
  expect(shown()).toBeUndefined();

  // Requested before the deletion was confirmed, and answered after it.
  const late = app.refreshThreads(app.feed);
  deleted();
  await deletion;
  await late;
  expect(shown()).toBeUndefined();

  jest.advanceTimersByTime(1);
  await app.refreshThreads(app.feed);
  expect(shown()).toMatchObject({ id: 'c' });
});

test('a list that was asked for by another account is dropped, even before the screens know of the change', async () => {
  let answer = () => {};
  server.answer((_, response) => {
    answer = () => response.end(JSON.stringify({ threads: [thread] }));
  });
  const reading = app.refreshThreads(app.feed);
  await time.until(() => server.received.length);
  await app.session.setAuth({ id: 'other' }, 'token', '');
  answer();
  expect(await reading).toBeNull();
  expect(shown()).toBeUndefined();
});

test('a new chat stays in the list until the server has had time to add it', async () => {
  let answer = () => {};
  const withoutChat = (_: unknown, response: ServerResponse) => {
    answer = () => response.end(JSON.stringify({ threads: [] }));
  };
  const answerNext = async (meanwhile: () => void) => {
    const count = server.received.length;
    const reading = app.refreshThreads(app.feed);
    await time.until(() => server.received.length > count);
    jest.advanceTimersByTime(10);
    meanwhile();
    answer();
    await reading;
    jest.advanceTimersByTime(10);
  };
  server.answer(withoutChat);
  await answerNext(() => {
    app.queries.setQueryData(app.threadsQuery.queryKey, { threads: [{ ...thread, id: 'new' }] });
    app.noteThreadWritten('new');
  });
  expect(shown()).toMatchObject({ id: 'new' });

  app.recordConversationUserMessage('new', { id: 'first' });
  await answerNext(() => app.forgetConversationUserMessage('new', 'first'));
  expect(shown()).toMatchObject({ id: 'new' });

  await answerNext(() => {});
  expect(shown()).toBeUndefined();
});
