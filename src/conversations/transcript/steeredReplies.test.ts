/*
 * Checks how a reply is split into parts around the messages that the user added while it ran.
 * Each point in steers names a message and the offset in the reply's text where it entered. Most
 * tests turn the resulting rows into a compact string and compare that. The later ones check that
 * unchanged rows stay the same objects while text arrives, and that partWithNewText gives the same
 * last part as a full split, or null if it can't.
 */
import type { ChatRow } from './chatRow';
import { partWithNewText, splitSteeredReplies } from './steeredReplies';

const user = (id: string): ChatRow => ({ id, role: 'user', text: id });
/**
 * after_tool names the step that the message followed. It decides on which side of the cut the
 * steps at the same offset go.
 */
const point = (client_message_id: string, text_offset: number, after_tool?: string) => ({
  client_message_id,
  text_offset,
  ...(after_tool && { after_tool }),
});
const tool = (id: string, text_offset: number, status = 'completed') => ({
  id,
  name: id,
  text_offset,
  status,
});
const reply = (text: string, more: Partial<ChatRow> = {}): ChatRow => ({
  id: 'r',
  role: 'assistant',
  text,
  ...more,
});

/** "r::0[One|a@2]" is a part of a reply, with its text and steps. */
const shown = (rows: readonly ChatRow[]) =>
  rows
    .map(({ id, role, text, tools, thinking, steerWaiting }) => {
      // The ellipsis marks a message that still waits to be added, and a question mark below marks
      // the part that carries the thinking.
      if (role === 'user') return steerWaiting ? `${id}…` : id;
      const steps = (tools ?? []).map((step) => `|${step.id}@${step.text_offset}`).join('');
      return `${id}[${text}${steps}]${thinking ? '?' : ''}`;
    })
    .join(' ');

// Parts before the last get ids such as r::0, and the last part keeps the id of the reply. The
// first case lists its points out of order, yet the cuts follow the offsets 4 and 8. Offsets of
// steps become relative to their part: in "One two", the last part begins at 4, so the step at 6
// is shown as end@2, and the one at 3, in the space before it, as z@0.
test.each<[string, ChatRow[], string]>([
  [
    'each message stands where it entered',
    [
      user('u'),
      reply('One two three', { steers: [point('b', 8), point('a', 4)], thinking: 'Hm' }),
      user('a'),
      user('b'),
    ],
    'u r::0[One]? a r::1[two] b r[three]',
  ],
  ['before the first word', [reply('One', { steers: [point('a', 0)] }), user('a')], 'a r[One]'],
  [
    'before the first word, after the thinking',
    [reply('One', { steers: [point('a', 0)], thinking: 'Hm' }), user('a')],
    'r::0[]? a r[One]',
  ],
  ['beyond the end', [reply('One', { steers: [point('a', 99)] }), user('a')], 'r::0[One] a r[]'],
  [
    'inside the tag of a build, which has grown: after its card, and before the steps that followed',
    [
      reply('One <qelbuild>{}</qelbuild> two', { steers: [point('a', 12)], tools: [tool('x', 12)] }),
      user('a'),
    ],
    'r::0[One <qelbuild>{}</qelbuild>] a r[two|x@0]',
  ],
  [
    'shown right before the reply',
    [user('a'), user('b'), reply('One two', { steers: [point('a', 3)] })],
    'b r::0[One] a r[two]',
  ],
  [
    'of an earlier turn: stays there',
    [user('a'), { ...reply('Old'), id: 'old' }, user('b'), reply('One two', { steers: [point('a', 3)] })],
    'a old[Old] b r[One two]',
  ],
  [
    'steps go with their piece, those at the point by the step that the message followed',
    [
      reply('One two', {
        steers: [point('a', 3, 'y')],
        tools: [tool('x', 1), tool('y', 3), tool('z', 3), tool('end', 6)],
      }),
      user('a'),
    ],
    'r::0[One|x@1|y@3] a r[two|z@0|end@2]',
  ],
  [
    'steps at the point come after a message that followed none',
    [reply('One two', { steers: [point('a', 3)], tools: [tool('y', 3)] }), user('a')],
    'r::0[One] a r[two|y@0]',
  ],
])('messages within a reply: %s', (_, rows, expected) => {
  expect(shown(splitSteeredReplies(rows))).toBe(expected);
});

test('only the last part shows the outcome of the reply, and steps of earlier parts that still run', () => {
  // The step at 1 lies before the cut at 3 and so belongs to the first part.
  const running = tool('x', 1, 'running');
  const [first, , last] = splitSteeredReplies([
    reply('One two', { steers: [point('a', 3)], tools: [running], errored: true, turnDuration: 3 }),
    user('a'),
  ]);
  expect(first).toMatchObject({ segmentOf: 'r', errored: undefined, turnDuration: undefined });
  // The running step is repeated in earlierTools, since the last part has no steps of its own but
  // still has to show it.
  expect(last).toMatchObject({ id: 'r', errored: true, turnDuration: 3, tools: [], earlierTools: [running] });
});

test('messages below the live reply wait to be added, except in calls and chats with several assistants', () => {
  const rows = [user('u'), reply('One'), user('a')];
  expect(shown(splitSteeredReplies(rows, { liveId: 'r' }))).toBe('u r[One] a…');
  const said = { ...user('a'), metadata: { voice: true } } as const;
  expect(shown(splitSteeredReplies([reply('One'), said], { liveId: 'r' }))).toBe('r[One] a');
  // With nothing to cut and nothing to mark as waiting, the very same array is returned, not a
  // copy.
  expect(splitSteeredReplies(rows, { liveId: 'r', waiting: false })).toBe(rows);
  expect(splitSteeredReplies(rows)).toBe(rows);
});

test('while text is streamed, only the last part is a new object', () => {
  const messages = [user('a'), user('b')];
  const written = (text: string) =>
    splitSteeredReplies(
      [
        reply(text, { steers: [point('a', 3)], tools: [tool('x', 1)], metadata: { voice: true } }),
        ...messages,
      ],
      { liveId: 'r' },
    );
  // Each call builds a new reply object, so the first part can only be identical if the split
  // reuses its earlier result. The cut is at 3 both times, so the added text changes the third row
  // alone.
  const [before, after] = [written('One two'), written('One two three')];
  expect(after.map((row, index) => row === before[index])).toEqual([true, true, false, true]);
  expect(shown(after)).toBe('r::0[One|x@1] a r[two three] b…');
});

test.each([
  ['cut', [user('a')]],
  ['whole, because its message is not here', []],
])('adding text gives the same parts as splitting the reply again: %s', (_, messages) => {
  const tools = [tool('t', 2), tool('u', 6)];
  // The point at 4 lies between the two spaces, so there is white space on both sides of the cut.
  // The step at 2 falls before it and the one at 6 behind it.
  const before = reply('One  two', { steers: [point('a', 4)], thinking: 'Hm', tools, pending: true });
  const after = { ...before, text: 'One  two three', pending: false };
  // Finds the last part if the reply was cut, or the whole row if not, since both have the id r.
  const last = (row: ChatRow) => splitSteeredReplies([row, ...messages]).findLast(({ id }) => id === 'r');
  const piece = last(before);
  expect(piece && partWithNewText(piece, before, after)).toEqual(last(after));
  // A cut part must give null once the steps have changed, as new text alone can't update it. An
  // uncut reply is its own piece, and there any row will do: expect.anything() accepts everything
  // except null and undefined.
  expect(piece && partWithNewText(piece, before, { ...after, tools: [] })).toEqual(
    piece === before ? expect.anything() : null,
  );
});

// In both cases the place of the cut changes, so the old last part can't simply be extended. In
// the second, the point at 9 lies inside a card whose closing tag has only now arrived.
test.each([
  ['a message is added from another device', reply('One'), reply('One two', { steers: [point('a', 3)] })],
  [
    'the tag around a message is complete',
    reply('<qelmap>{"a', { steers: [point('a', 9)] }),
    reply('<qelmap>{"a":1}</qelmap>', { steers: [point('a', 9)] }),
  ],
])('a live reply is split again when %s', (_, before, after) => {
  const piece = splitSteeredReplies([before, user('a')], { liveId: 'r' }).find(({ id }) => id === 'r');
  // Null tells the caller to split the whole reply again.
  expect(piece && partWithNewText(piece, before, after)).toBeNull();
});
