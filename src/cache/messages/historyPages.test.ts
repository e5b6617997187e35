/*
 * Checks how pages of chat history are cut, merged and reused, with short lists whose ids count up
 * by the minute. Fetched messages carry another content than the held ones, and `shown` marks them
 * with a star, so one string tells the order, the gaps and whose copy won. Where nothing changes,
 * `toBe` demands the very same list.
 */
import {
  type HistoryMessage,
  mergeNewestMessagePage,
  mergeOlderMessagePage,
  reuseCachedMessages,
  sliceChronologicalPage,
} from './historyPages';

const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);

/** One message per minute. `copy` distinguishes cached messages from those of the server. */
const messages = (from: number, to: number, copy = 'held'): HistoryMessage[] =>
  numbers(from, to).map((n) => ({
    id: `m${n}`,
    is_user: n % 2 === 1,
    content: copy,
    timestamp: 1_700_000_000 + n * 60,
  }));

const shown = (list: readonly HistoryMessage[]) =>
  list.map(({ id, content }) => `${id}${content === 'held' ? '' : '*'}`).join(' ');

// Page 3 ends at 45 - 2 * 20 = 5, so five messages are left and none are older. A limit of 0 falls
// back to 20, 250 is capped at 100, and page -2 counts as page 1.
test.each([
  [1, 20, numbers(26, 45), true],
  [3, 20, numbers(1, 5), false],
  [4, 20, [], false],
  [1, 0, numbers(26, 45), true],
  [1, 250, numbers(1, 45), false],
  [-2, 40, numbers(6, 45), true],
])('page %d of %d messages', (page, limit, values, hasMore) => {
  expect(sliceChronologicalPage(numbers(1, 45), page, limit)).toEqual({ values, hasMore });
});

test('an older page adds what is missing and leaves held copies alone', () => {
  const merged = mergeOlderMessagePage(messages(4, 6), messages(2, 4, 'fetched'));
  expect(shown(merged)).toBe('m2* m3* m4 m5 m6');
  const same = messages(1, 3);
  expect(mergeOlderMessagePage(same, messages(1, 2, 'fetched'))).toBe(same);
});

// The page begins with m5. If m5 is held, what stands before it stays, so m9 goes in the last row;
// if not, the times decide what is earlier.
test.each([
  ['overlapping: its copies replace the held ones', messages(1, 6), messages(5, 8, 'new'), true],
  ['after a gap: what lies before stays', messages(1, 4), messages(5, 8, 'new'), true],
  ['deleted on another device: what it skips is gone', messages(1, 9), messages(5, 8, 'new'), true],
])('the newest page, %s', (_, held, page, hasMore) => {
  expect(shown(mergeNewestMessagePage(held, page, hasMore))).toBe('m1 m2 m3 m4 m5* m6* m7* m8*');
});

test('a reply that was saved late stands below its question, not among what was said in a call meanwhile', () => {
  // m2 is skipped. `late` stands last in the page, but names m1 as the root of its turn and must
  // end up right below it.
  const [question, , ...call] = messages(1, 6);
  const late = { ...question, id: 'late', is_user: false, metadata: { turn_root_client_message_id: 'm1' } };
  const page = [question, ...call, late] as HistoryMessage[];
  expect(shown(mergeNewestMessagePage([], page, false))).toBe('m1 late m3 m4 m5 m6');
});

test('the newest page that is the whole history replaces everything', () => {
  expect(shown(mergeNewestMessagePage(messages(1, 9), messages(8, 9, 'new'), false))).toBe('m8* m9*');
});

test('the newest page that brings nothing new leaves the held list as it is', () => {
  const held = messages(1, 9);
  expect(mergeNewestMessagePage(held, messages(6, 9), true)).toBe(held);
  expect(mergeNewestMessagePage(held, messages(1, 9), false)).toBe(held);
  // Four messages that are the whole history can't stand for nine held ones, so the page wins
  // although its records match.
  expect(shown(mergeNewestMessagePage(held, messages(6, 9), false))).toBe('m6 m7 m8 m9');
});

test('a held message without a time goes when the page has no place for it', () => {
  // m5 isn't held, so held messages stay by their time, and one without a time can't count as
  // earlier.
  const untimed = { ...messages(1, 1)[0], id: 'x', timestamp: undefined } as HistoryMessage;
  expect(shown(mergeNewestMessagePage([untimed, ...messages(1, 2)], messages(5, 6, 'new'), true))).toBe(
    'm1 m2 m5* m6*',
  );
});

test('messages without any id are never taken for repeats', () => {
  const nameless = messages(1, 2).map((message) => ({ ...message, id: '' }));
  expect(mergeNewestMessagePage(nameless, messages(3, 4), true)).toHaveLength(4);
  expect(mergeOlderMessagePage(nameless, nameless)).toHaveLength(4);
});

test('messages stay the same records when older ones come in before them', () => {
  const read = (ids: readonly number[]) =>
    ids.map((id) => ({ id, db_id: id, is_user: true, content: { text: `text ${id}` } }));
  const held = read([3, 4]);
  // Records are matched by id. By position, 3 would be compared with 1, and no record would be
  // reused.
  const next = reuseCachedMessages(held, read([1, 2, 3, 4]));
  expect(next).toEqual(read([1, 2, 3, 4]));
  expect((next as typeof held).slice(2).every((message, place) => message === held[place])).toBe(true);
  expect(reuseCachedMessages(held, read([3, 4]))).toBe(held);
});
