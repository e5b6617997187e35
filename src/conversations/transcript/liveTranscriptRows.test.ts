/*
 * Checks the copy of the newest rows that is kept for each recent chat. User messages, states of a
 * running reply and saved messages are written to one chat, 'c', and the rows are then read back
 * from the shared cache. The order of the calls matters, since each write builds on the rows left
 * by the one before. The last group covers which chats the caches drop. The caches outlive a test,
 * so they are cleared before each one.
 */
import { noteConversationVisited } from '@/cache/snapshot/visitedConversations';
import { contentText } from './contentText';
import {
  cacheLiveAssistantState,
  cacheLiveUserMessage,
  cachePersistedMessages,
  type LiveReplyState,
} from './liveTranscriptRows';
import {
  clearChatCaches,
  liveTranscript,
  roomCache,
  touchLiveStream,
  trimChatCachesForMemory,
} from './recentChatCaches';

const at = (time: string) => `2024-03-05T${time}.000Z`;
/**
 * The text defaults to the id, so an untouched message appears as "u1:u1" in the summary below.
 */
const say = (id: string, time: string, content = id) =>
  cacheLiveUserMessage('c', { id, content, timestamp: at(time) });
/**
 * With neither a message id nor a session, the row of the reply gets the id `live-c`.
 */
const answer = (state: Partial<LiveReplyState>) =>
  cacheLiveAssistantState('c', { isStreaming: true, reply: { text: 'Hi' }, ...state });
const shown = () => (liveTranscript.get('c') ?? []).map(({ id, text }) => `${id}:${text}`).join(' ');

beforeEach(() => {
  clearChatCaches();
  noteConversationVisited('visited');
});

// A block without text, such as the image, leaves no empty line.
test.each([
  ['Hi', 'Hi'],
  [['One', { type: 'image' }, { text: 'two' }, { content: [{ text: 'three' }] }], 'One\ntwo\nthree'],
  [null, ''],
  [7, '7'],
])('the text of %j', (content, expected) => {
  expect(contentText(content)).toBe(expected);
});

test('a message of the user is added once, and news without text leave its text', () => {
  say('u1', '10:00:00');
  // The empty content and the missing timestamp are left out of the update, so the row keeps its
  // old text and time and gains the badge.
  cacheLiveUserMessage('c', { id: 'u1', content: '', additional_kwargs: { scenario: 'image' } });
  expect(liveTranscript.get('c')).toEqual([
    { id: 'u1', role: 'user', text: 'u1', at: at('10:00:00'), scenario: 'image' },
  ]);
});

test('the newest twenty rows are kept, whatever order they come in', () => {
  // These are 21 messages, so u10 drops out. The late 'old' is sorted to the front before the list
  // is cut to 20, and drops out too.
  for (let minute = 10; minute < 31; minute += 1) say(`u${minute}`, `10:${minute}:00`);
  say('old', '09:00:00');
  const rows = liveTranscript.get('c') ?? [];
  expect([rows.length, rows[0]?.id, rows.at(-1)?.id]).toEqual([20, 'u11', 'u30']);
});

describe('a running reply', () => {
  test('stands under the message that started it, never before it, and grows in place', () => {
    say('u1', '10:00:00');
    say('u2', '10:05:00');
    // The start is a second before u1, so the row takes the time of u1 instead.
    answer({ sessionId: 's', rootUserMessageId: 'u1', startedAt: Date.parse(at('09:59:59')) });
    // No row is called r1 yet. The reply is found in the turn of u1, and its row keeps the id
    // `live-s`.
    answer({
      sessionId: 's',
      rootUserMessageId: 'u1',
      assistantMessageId: 'r1',
      reply: { text: 'Hi there' },
    });
    expect(shown()).toBe('u1:u1 live-s:Hi there u2:u2');
    expect(liveTranscript.get('c')?.[1]?.at).toBe(at('10:00:00'));
  });

  test('keeps its row when a message was steered into it', () => {
    say('u1', '10:00:00');
    answer({ sessionId: 's', rootUserMessageId: 'u1', startedAt: Date.parse(at('10:00:01')) });
    const steer_receipt = { delivery: 'steered', session_id: 's' };
    cacheLiveUserMessage('c', {
      id: 'u2',
      content: 'u2',
      timestamp: at('10:00:02'),
      metadata: { steer_receipt },
    });
    // The session gives the same id, `live-s`, so the row is found at once and put back right
    // below u1, above the steered message.
    answer({ sessionId: 's', rootUserMessageId: 'u1', reply: { text: 'Hi there' } });
    expect(shown()).toBe('u1:u1 live-s:Hi there u2:u2');
  });

  test('is found by its course when nothing names it', () => {
    say('u1', '10:00:00');
    answer({ sessionId: 's', reply: { text: '' }, startedAt: Date.parse(at('10:00:01')) });
    // This state has no session, so its own id would be `live-c`. The earlier row still fits by
    // time: 10:00:01 isn't before 10:00:02 less the allowed two seconds.
    answer({ reply: { text: 'Hi' }, startedAt: Date.parse(at('10:00:02')) });
    expect(shown()).toBe('u1:u1 live-s:Hi');
  });

  test('of a bot waits for its id', () => {
    const metadata = { sender: { kind: 'bot', bot_id: 'b' } };
    answer({ metadata });
    expect(liveTranscript.has('c')).toBe(false);
    answer({ metadata, assistantMessageId: 'r1' });
    // A start of 1 ms after the epoch puts r2 above r1, which got the current time for lack of a
    // start.
    answer({ metadata, assistantMessageId: 'r2', startedAt: 1 });
    expect(shown()).toBe('r2:Hi r1:Hi');
  });
});

test('saved messages replace the rows, which keep what only this device knew', () => {
  const attachments = [{ type: 'attachment', name: 'a', href: '', file_path: '/a', size: 1 }] as const;
  cacheLiveUserMessage('c', { id: 'u1', content: 'Hi', timestamp: at('10:00:00'), attachments });
  // This row is called `live-c`, which no saved message matches, so it disappears when the saved
  // ones are stored.
  answer({ rootUserMessageId: 'u1' });
  cachePersistedMessages('c', [
    { id: 'u1', is_user: true, content: 'Hi', timestamp: at('10:00:00') },
    {
      id: 'r1',
      is_user: false,
      content: [{ text: 'Hello' }],
      timestamp: at('10:00:01'),
      tool_results: [{ id: 't', name: 'search', status: 'running' }],
      additional_kwargs: { turn_duration: 2, plan: [], thinking_summary: 'Hm' },
    },
  ]);
  expect(shown()).toBe('u1:Hi r1:Hello');
  expect(liveTranscript.get('c')).toMatchObject([
    { persisted: true, attachments },
    { persisted: true, turnDuration: 2, plan: undefined, thinking: 'Hm', tools: [{ status: 'unknown' }] },
  ]);
});

describe('recent chats', () => {
  const write = (...ids: string[]) => {
    for (const id of ids) liveTranscript.set(id, []);
  };

  test('the one written longest ago goes, unless it streams or was opened last', () => {
    touchLiveStream('live');
    // Ten chats fit. Writing 'a' again moves it to the end, so when 'new' comes as the eleventh,
    // 'b' is the oldest that is neither streaming nor opened last.
    write('visited', 'live', 'a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'a', 'new');
    expect(liveTranscript.ids()).toEqual(['visited', 'live', 'c', 'd', 'e', 'f', 'g', 'h', 'a', 'new']);
  });

  test('short memory leaves what is in use', () => {
    touchLiveStream('live');
    // A recent write doesn't protect a transcript here: 'b' was written last and still goes. Of
    // the two rooms, the later one stays.
    write('a', 'visited', 'live', 'b');
    for (const id of ['r1', 'r2']) roomCache.set(id, { room: {}, updatedAt: 1 });
    trimChatCachesForMemory();
    expect([liveTranscript.ids(), roomCache.ids()]).toEqual([['visited', 'live'], ['r2']]);
  });
});
