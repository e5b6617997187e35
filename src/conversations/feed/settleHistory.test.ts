/*
 * Checks how the saved messages replace a live reply, and how messages missed during an absence
 * are loaded. Before each test, the modules are loaded afresh and chat "c" gets a running reply
 * with a known text. The tests then decide what the server answers, set things off by ending the
 * reply, by a feed event or by the app's return, and wait for the activity or the cached messages
 * to change. The feed is ended after each test.
 */
import { type FeedModules, loadFeed } from '@test/feedModules';
import { quickTime } from '@test/quickTime';
import { recordingServer } from '@test/recordingServer';

const server = recordingServer();
const time = quickTime();
let app: FeedModules;

beforeEach(async () => {
  app = await loadFeed();
  app.startConversationActivity('c', {
    session_id: 's',
    partial_content: 'All that was read',
    ai_message_id: 'a',
    last_user_message: { id: 'm', content: 'Hi' },
  });
  app.recordConversationUserMessage('c', { id: 'm', content: 'Hi' }, 's');
});
afterEach(() => app.feed.end());

/**
 * Counts history requests only, not those for the list of chats.
 */
const reads = () => server.received.filter((call) => call.includes('/messages')).length;
/**
 * The ids match those of the live turn, which is how the saved turn is found.
 */
const user = { id: 'm', is_user: true, content: 'Hi', timestamp: '2024-03-05 10:00:00.000001' };
const reply = (content: string) => ({ id: 'a', is_user: false, content, timestamp: '2024-03-05 10:00:01' });

function saveInSteps(...pages: object[][]) {
  server.answer((request, response) => {
    const isHistory = request.url?.includes('/messages');
    // Each history request uses up a page until one is left, which is then repeated. Other
    // requests use up none.
    const page = isHistory && (pages.length > 1 ? pages.shift() : pages[0]);
    response.end(JSON.stringify(page ? { messages: page, hasMore: false } : { threads: [] }));
  });
}

test('the live reply is shown until the saved one is as long', async () => {
  // The second page has the right reply, but only its beginning, so it doesn't count as whole. As
  // each page differs from the one before, the search isn't ended early.
  saveInSteps([user], [user, reply('All')], [user, reply('All that was read')]);
  app.finishReply(app.feed, 'c', 's', {});
  await time.until(() => reads() === 2);
  expect(app.activityOf('c')).toMatchObject({ phase: 'settling', reply: { text: 'All that was read' } });

  await time.until(() => app.activityOf('c')?.phase === 'idle');
  expect(app.queries.getQueryData(['messages', 'c'])).toEqual([user, reply('All that was read')]);
});

test('a reply that is never saved whole is searched for four times, and stays as it was read', async () => {
  saveInSteps([user, reply('All')]);
  app.finishReply(app.feed, 'c', 's', {});
  // Searches end early when two reads return the same. Only the last one uses all its attempts.
  await time.until(() => reads() === 2 + 2 + 2 + 4);
  // Moves the clock on by 10 seconds in all. A further pass would have come after 2150 ms at most:
  // the usual 900, and 450 + 800 for the reads left out.
  for (let step = 0; step < 5; step += 1) {
    await time.rest();
    jest.advanceTimersByTime(2000);
  }
  expect(reads()).toBe(10);
  expect(app.activityOf('c')).toMatchObject({ phase: 'settling', reply: { text: 'All that was read' } });
  // The shortened reply wasn't put into the cache, where it would have stood for the longer text
  // that was already read.
  expect(app.queries.getQueryData(['messages', 'c'])).toBeUndefined();
});

test("a saved message without a saved reply doesn't end the turn", async () => {
  app.recordConversationUserMessage('new', { id: 'm2', content: 'And?' });
  // Settling would find this turn whole, since no reply text is known yet. Without a saved reply,
  // however, it leaves a streaming chat as it is.
  saveInSteps([{ ...user, id: 'm2' }]);
  app.handleEnvelope(app.feed, { type: 'snapshot', streams: [], list_changed: false });
  await time.until(() => server.received.some((call) => call.includes('/new/messages')));
  await time.rest();
  expect(app.activityOf('new')?.phase).toBe('connecting');
});

test("a question that was replaced since the app was last open isn't shown beside the new one", async () => {
  // Only in this phase does a missing question count as replaced or deleted. Otherwise, it would
  // count as not saved yet.
  app.patchActivity('c', { phase: 'offline' });
  app.queries.setQueryData(['messages', 'c'], [user]);
  // The question "m" is absent, so the cached page has to be replaced, not extended.
  const saved = [{ ...user, id: 'm2' }, reply('Another answer')];
  saveInSteps(saved);
  void app.reconcileForeground(app.feed);
  await time.until(() => app.activityOf('c')?.phase === 'idle');
  expect(app.queries.getQueryData(['messages', 'c'])).toEqual(saved);
});

test('changes from an absence are loaded even if the first requests fail', async () => {
  // One more than the four reads of a single search.
  let failures = 5;
  server.answer((request, response) => {
    if (request.url?.includes('/away/messages') && failures > 0) {
      failures -= 1;
      response.statusCode = 500;
    }
    response.end(JSON.stringify({ messages: [user, reply('Hello')], hasMore: false, threads: [] }));
  });
  const changed = { reconcile_conversation_ids: ['away'], list_changed: false };
  app.handleEnvelope(app.feed, { type: 'snapshot', streams: [], ...changed });
  await time.until(() => app.queries.getQueryData(['messages', 'away']));
});

test.each([
  ['closed', 60, 70],
  ['not passed over: older messages are read again when somebody scrolls there', 200, 100],
])('a gap that an absence has left is %s', async (_, missed, count) => {
  // Ten messages are held. With 60 missed, all 70 are expected. With 200 missed, only the newest
  // 100 of 210 are, without the ten old ones: beside them, the gap would look like a complete
  // history.
  const messages = Array.from({ length: 10 + missed }, (_one, index) => ({
    id: `m${index}`,
    is_user: index % 2 === 0,
    content: `${index}`,
    timestamp: new Date(Date.UTC(2024, 2, 5, 10, index)).toISOString(),
  }));
  app.queries.setQueryData(['messages', 'away'], messages.slice(0, 10));
  server.answer((request, response) => {
    // Answers with as many of the newest messages as were asked for, and with one if the request
    // names no limit.
    const limit = Number(/messages\?.*limit=(\d+)/.exec(request.url ?? '')?.[1] ?? 1);
    response.end(JSON.stringify({ messages: messages.slice(-limit), hasMore: limit < messages.length }));
  });
  app.handleEnvelope(app.feed, { type: 'conversation_message', conversation_id: 'away' });
  const held = () => app.queries.getQueryData<readonly object[]>(['messages', 'away']);
  await time.until(() => held()?.length !== 10);
  expect(held()).toEqual(messages.slice(-count));
});

test.each([
  ['the server stumbles', 500],
  ['more is said while it is being read', 200],
])('messages from a call on another device are loaded even if %s', async (_, status) => {
  const tell = () => app.handleEnvelope(app.feed, { type: 'conversation_message', conversation_id: 'call' });
  let messages: object[] = [];
  server.answer((request, response) => {
    // Holds until the messages exist, which is only after the first answer has been sent.
    const isFirst = request.url?.includes('/call/messages') && !messages.length;
    if (isFirst) response.statusCode = status;
    response.end(JSON.stringify({ messages, hasMore: false, threads: [] }));
    if (!isFirst) return;
    messages = [user, reply('Hello')];
    // In this case the first read succeeds but is empty, and the second report arrives while it
    // may still be running. After an error there is no second report, so the read must be repeated
    // without one.
    if (status === 200) tell();
  });
  tell();
  await time.until(() => app.queries.getQueryData<readonly object[]>(['messages', 'call'])?.length === 2);
});
