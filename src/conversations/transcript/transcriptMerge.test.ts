/*
 * Checks how the rows on screen are merged into newly loaded rows, and how a bot's running reply
 * takes over its server id. Small builders make the rows, and each result is flattened to
 * "id:text" pairs in transcript order, so one string shows order, duplicates and the winning text.
 * A merged reply keeps the saved id: "r1" with the live text means that the two copies became one,
 * while a separate "live" entry means that they stayed apart.
 */
import type { ChatRow } from './chatRow';
import { adoptBotMessageId, mergeTranscriptOverlay } from './transcriptMerge';

const at = (time: string) => `2024-03-05 ${time}`;
/**
 * The text of a question is its id, which is why questions appear as "u1:u1" in the expected
 * strings.
 */
const user = (id: string, time: string, more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role: 'user',
  text: id,
  at: at(time),
  ...more,
});
/**
 * The role and text come after the spread, so `more` can't override them here.
 */
const reply = (id: string, time: string, text: string, more: Partial<ChatRow> = {}): ChatRow => ({
  ...user(id, time, more),
  role: 'assistant',
  text,
});
const saved = { persisted: true };
/**
 * The duration makes a saved reply count as ended, so its text is final once messages were added
 * to it.
 */
const ended = { persisted: true, turnDuration: 10 };
const answers = (root: string) => ({ metadata: { turn_root_client_message_id: root } });
const point = (client_message_id: string, text_offset: number) => ({ client_message_id, text_offset });

const shown = (rows: readonly ChatRow[]) => rows.map(({ id, text }) => `${id}:${text}`).join(' | ');
const merged = (base: ChatRow[], overlay: ChatRow[], cleanUp?: (text: string) => string) =>
  shown(mergeTranscriptOverlay(base, overlay, cleanUp));

const question = user('u1', '10:00:00', saved);
const asked = user('u1', '10:00:00');

// In the first case 13 characters beat 3 and the saved reply isn't ended, so the live text wins.
// In the third, "Draft, longer" is also longer, but doesn't begin with "Final", which an ended
// reply with steers requires. In the fifth, the time check comes before the length check: "The" is
// shorter and would otherwise pass as the same reply. In the last, one second is not too late, but
// the longer text begins differently.
test.each<[string, ChatRow, ChatRow, string]>([
  [
    'a live text that got further stays',
    reply('r1', '10:00:05', 'The', { ...saved, ...answers('u1') }),
    reply('live', '10:00:05', 'The quick fox', answers('u1')),
    'r1:The quick fox',
  ],
  [
    'a shorter live text gives way',
    reply('r1', '10:00:05', 'The quick fox', { ...ended, ...answers('u1') }),
    reply('live', '10:00:05', 'The', answers('u1')),
    'r1:The quick fox',
  ],
  [
    'a final text with steered messages only grows',
    reply('r1', '10:00:05', 'Final', { ...ended, ...answers('u1'), steers: [point('u2', 2)] }),
    reply('live', '10:00:05', 'Draft, longer', answers('u1')),
    'r1:Final',
  ],
  [
    'a reply that names no prompt is known by its beginning',
    reply('r1', '10:00:05', 'The quick', { ...ended, ...answers('u1') }),
    reply('live', '10:00:05', 'The quick fox'),
    'r1:The quick fox',
  ],
  [
    'a reply written long after the saved one ended is another',
    reply('r1', '10:00:05', 'The quick', { ...ended, ...answers('u1') }),
    reply('live', '10:00:18', 'The'),
    'r1:The quick | live:The',
  ],
  [
    'another text is another reply',
    reply('r1', '10:00:05', 'Yes', { ...ended, ...answers('u1') }),
    reply('live', '10:00:06', 'No, thanks'),
    'r1:Yes | live:No, thanks',
  ],
])('%s', (_, base, live, expected) => {
  // `asked` merges into `question` by id, and is also the last prompt seen, through which a live
  // reply without a root finds its question five seconds earlier.
  expect(merged([question, base], [asked, live])).toBe(`u1:u1 | ${expected}`);
});

test('a text cleaned for display is not replaced by its raw form', () => {
  // Removing the tag leaves two spaces where the saved text has one, so the comparison has to
  // tolerate that. Without it the raw text would win by length.
  const cleanUp = (text: string) => text.replaceAll('[link]', '');
  const base = reply('r1', '10:00:05', 'See this', { ...saved, ...answers('u1') });
  const live = reply('live', '10:00:05', 'See [link] this', answers('u1'));
  expect(merged([question, base], [asked, live], cleanUp)).toBe('u1:u1 | r1:See this');
});

test('a live reply goes under the message that was sent at its moment', () => {
  // The overlay has no question and the reply names none, so only the time can place it: 500 ms
  // from u1 is within the allowed 1000 ms.
  const live = reply('live', '10:00:00.500', 'The quick fox');
  const base = [
    question,
    reply('r1', '10:00:05', 'The', { ...saved, ...answers('u1') }),
    user('u2', '10:01:00', saved),
  ];
  expect(merged(base, [live])).toBe('u1:u1 | r1:The quick fox | u2:u2');
});

test('a live reply that names an added message is merged with the saved reply that contains it', () => {
  const base = [
    question,
    reply('r1', '10:00:05', 'One two', { ...saved, ...answers('u1'), steers: [point('u2', 3)] }),
  ];
  // The roots differ, u2 against u1, but r1 lists u2 in its steers, and that makes both the same
  // reply. Otherwise r1 and the live copy would both be shown.
  const overlay = [user('u2', '10:00:07'), reply('live', '10:00:07', 'One two three', answers('u2'))];
  const rows = mergeTranscriptOverlay(base, overlay);
  expect(shown(rows)).toBe('u1:u1 | u2:u2 | r1:One two three');
  expect(rows[2]?.steers).toEqual([point('u2', 3)]);
});

test('a live reply without an id is merged with its saved copy below an added message', () => {
  const base = [
    question,
    user('u2', '10:00:07', saved),
    reply('r1', '10:00:01', 'One two', { ...ended, ...answers('u1'), steers: [point('u2', 3)] }),
  ];
  // The live reply comes before u2 here, so the last prompt is still u1 and the lookup by added
  // message finds nothing. The search below u1 must then step over u2, which it does only because
  // r1 names it as added.
  const overlay = [asked, reply('live', '10:00:01', 'One', answers('u1')), user('u2', '10:00:07')];
  expect(merged(base, overlay)).toBe('u1:u1 | u2:u2 | r1:One two');
});

test('rows of an older page are sorted in by time, without duplicates', () => {
  const base = [user('u2', '10:02', saved), reply('r2', '10:03', 'Two', saved)];
  // r1 stands before the first question of the overlay and is missing from the base, so it is
  // sorted in by time before the merge. u3 is new and goes to the end.
  const overlay = [reply('r1', '10:01', 'One', saved), ...base, user('u3', '10:04')];
  expect(merged(base, overlay)).toBe('r1:One | u2:u2 | r2:Two | u3:u3');
});

test('a field that one copy lacks comes from the other', () => {
  const attachments = [
    { type: 'attachment', name: 'a.txt', href: '', file_path: '/a.txt', size: 1 },
  ] as const;
  const [row] = mergeTranscriptOverlay(
    [{ ...question, attachments }],
    [{ ...asked, attachments: undefined }],
  );
  // The same array has to survive: an explicit undefined in the live copy must not overwrite it.
  expect(row?.attachments).toBe(attachments);
});

test("a reply that was saved as ended isn't shown as running by its live copy", () => {
  const tool = { id: 't', name: 'search', status: 'running' };
  // The saved copy has no tools or progress fields, so these come from the live copy and have to
  // be settled first.
  const live = reply('r1', '10:00:05', 'The', { compacting: true, modelStatus: 'loading', tools: [tool] });
  const [, row] = mergeTranscriptOverlay(
    [question, reply('r1', '10:00:05', 'The fox', ended)],
    [asked, live],
  );
  expect(row).toMatchObject({
    compacting: false,
    modelStatus: null,
    tools: [{ id: 't', status: 'unknown' }],
  });
});

test('a bot reply moves to the id of the server', () => {
  const rows = [question, reply('temp', '10:00', 'Longer text', { metadata: { voice: true } })];
  expect(shown(adoptBotMessageId(rows, 'temp', 'r1'))).toBe('u1:u1 | r1:Longer text');
  // An unknown id returns the same array, not a copy.
  expect(adoptBotMessageId(rows, 'other', 'r1')).toBe(rows);

  // With both rows present, the longer text wins, the metadata is joined, and the temporary row
  // disappears.
  const both = adoptBotMessageId([...rows, reply('r1', '10:01', 'Long', answers('u1'))], 'temp', 'r1');
  expect(shown(both)).toBe('u1:u1 | r1:Longer text');
  expect(both[1]?.metadata).toEqual({ voice: true, turn_root_client_message_id: 'u1' });
});
