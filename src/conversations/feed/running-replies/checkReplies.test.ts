/*
 * Checks how often the server is asked for the status of a running reply, and what its answers may
 * change. Each test gets newly loaded modules and its own feed, which `afterEach` ends. The tests
 * start a reply through the store or the feed's envelopes, advance the fake clock and count the
 * status requests with `asked`.
 */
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

const asked = () => server.received.filter((call) => call.includes('/streaming-status')).length;

test('the longer a reply runs, the less often the server is asked about it', async () => {
  server.answer({ body: { is_streaming: true, session_id: 's', partial_content: 'So far' } });
  app.startConversationActivity('c', { session_id: 's' });
  const askedAt: number[] = [];
  for (let seconds = 0; seconds <= 200; seconds += 10) {
    // Compared before and after each check, so that only the checks that really led to a request
    // are noted.
    const before = asked();
    await app.reconcileActiveConversations(app.feed);
    if (asked() > before) askedAt.push(seconds);
    jest.advanceTimersByTime(10_000);
  }
  // The gaps are 10, 20, 40, 60 and 60 seconds: they double at first and then stay at a minute.
  expect(askedAt).toEqual([0, 10, 30, 70, 130, 190]);
});

const message = {
  type: 'user_message',
  conversation_id: 'c',
  session_id: 's',
  message: { id: 'm', content: 'Hi' },
};

// Both rows wait 4 seconds after the message. Only the missing start of a reply leads to a
// question.
test.each([
  ['asks about a message to which no reply begins', null, 1],
  ['waits when the reply has begun', { type: 'stream_started', conversation_id: 'c', session_id: 's' }, 0],
])('the feed %s', async (_, next, times) => {
  app.handleEnvelope(app.feed, message);
  if (next) app.handleEnvelope(app.feed, next);
  jest.advanceTimersByTime(4000);
  await time.rest();
  expect(asked()).toBe(times);
});

test("a server that doesn't know of a new message yet doesn't end its reply", async () => {
  server.answer({ body: { is_streaming: false } });
  // The message is known here only, so "not streaming" may just mean that the server hasn't
  // received it.
  app.recordConversationUserMessage('c', { id: 'm', content: 'Hi' });
  expect(await app.resyncConversation(app.feed, 'c')).toBe(false);
  expect(app.activityOf('c')?.phase).toBe('connecting');

  // After this time the server must know of the message, so its response counts.
  jest.advanceTimersByTime(10_500);
  await time.until(() => app.activityOf('c')?.phase !== 'connecting');
  // One request from the call above, and one made after the wait, whose answer ends the connecting
  // phase.
  expect(asked()).toBe(2);
});

test('a status that cannot be read is asked for four times, and changes nothing', async () => {
  server.answer({ status: 500 });
  app.startConversationActivity('c', { session_id: 's', partial_content: 'So far' });
  const before = app.activityOf('c');
  // Null means that there is no result yet, which differs from the expected `false`.
  let result: boolean | null = null;
  // Not awaited, so that `time.until` below can run while the request is being repeated.
  app.resyncConversation(app.feed, 'c').then((value) => {
    result = value;
  });
  await time.until(() => result !== null);
  expect([result, asked()]).toEqual([false, 4]);
  // Compares identity: even an equal copy in the store would count as a change.
  expect(app.activityOf('c')).toBe(before);
});
