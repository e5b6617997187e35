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

const message = (id: string, second: number) => ({
  id,
  is_user: id.startsWith('u'),
  content: id,
  timestamp: `2024-03-05 10:00:0${second}`,
});
const shown = () => app.cachedMessages(app.queries, 'c')?.map(({ id }) => id);
const answers = (...ids: string[]) =>
  JSON.stringify({ messages: ids.map((id, second) => message(id, second)), hasMore: false });

test("a late response doesn't replace a newer one", async () => {
  const waiting: ServerResponse[] = [];
  server.answer((_, response) => void waiting.push(response));
  const opened = app.queries.fetchQuery(app.messagesQuery('c'));
  await time.until(() => waiting.length === 1);
  app.handleEnvelope(app.feed, { type: 'conversation_message', conversation_id: 'c' });
  await time.until(() => waiting.length === 2, 0);
  waiting[1]?.end(answers('u1', 'a1', 'a2'));
  await time.until(shown, 0);
  waiting[0]?.end(answers('u1', 'a1'));
  await opened;
  expect(shown()).toEqual(['u1', 'a1', 'a2']);
});

test.each([
  ['is there, though the server has not saved it yet', 's1', ['u1', 'a1', 'u2']],
  ['is not, before the server has heard of it', null, ['u1', 'a1']],
])('the message that is being answered %s', async (_, sessionId, expected) => {
  server.answer((_, response) => response.end(answers('u1', 'a1')));
  const message = { id: 'u2', content: 'And?', timestamp: '2024-03-05T10:01:00Z' };
  app.recordConversationUserMessage('c', message, sessionId);
  await app.queries.fetchQuery(app.messagesQuery('c'));
  expect(shown()).toEqual(expected);
});
