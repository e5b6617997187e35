/*
 * Pins down what the stored copies of messages, tool calls and nested values contain. Many inputs
 * are slightly too deep, long or numerous, so the results show where a limit lies and what is left
 * after the cut. Two ways of copying a history are covered: a short snapshot as plain text, and
 * the complete form with its content blocks.
 */
import {
  persistedValue,
  sanitizeCompleteMessageHistory,
  sanitizePersistedMessageHistory,
  stripInlineMediaData,
} from './persistedCopies';
import { sanitizePersistedTools } from './persistedTools';

/**
 * `nested(2)` is 'core' inside two arrays.
 */
const nested = (depth: number): unknown => (depth ? [nested(depth - 1)] : 'core');

test('inline media goes, the text around it stays', () => {
  expect(stripInlineMediaData('![x](data:image/png;base64,AAA/+=) and data:text/plain,hi')).toBe(
    '![x]([media]) and data:text/plain,hi',
  );
});

test('a stored copy is limited in size and contains no headers', () => {
  expect(persistedValue(nested(8))).toEqual(nested(8));
  expect(JSON.stringify(persistedValue(nested(9)))).toContain('null');
  expect(persistedValue({ url: '/x', headers: { Authorization: 'Bearer a' }, authorization: 'b' })).toEqual({
    url: '/x',
  });
  expect(persistedValue(Array(100).fill('y'.repeat(60_000)))).toEqual(Array(64).fill('y'.repeat(48_000)));
});

test('tool details are stored while the budget of the message lasts', () => {
  const tool = (id: number, length: number) => ({ id, status: 'running', output: 'x'.repeat(length) });
  // Rows 0 to 15 use 16 * 3987 = 63,792 characters of output. Row 16 no longer fits, but the
  // smaller row 17 does, so one omission doesn't end the storing of details.
  const rows = [...Array.from({ length: 17 }, (_, id) => tool(id, 3987)), tool(17, 1000), tool(18, 4100)];
  const stored = sanitizePersistedTools(rows) ?? [];
  expect(stored.flatMap(({ id, detailsOmitted }) => (detailsOmitted ? [id] : []))).toEqual([16, 18]);
  expect(stored.every(({ status }) => status === 'unknown')).toBe(true);
});

test.each([
  ['how it ended', { output: ` {"ok":true,"status":"${'s'.repeat(200)}","log":"…"}`, detailsOmitted: true }],
  [
    'inline media is never half stored',
    { input: { image: 'data:image/png;base64,AAAA' }, output: { ok: true } },
  ],
])('a tool without details keeps %s', (_, row) => {
  const [stored] = sanitizePersistedTools([row]) ?? [];
  expect(stored).toMatchObject({ detailsOmitted: true });
  expect(stored).not.toHaveProperty('input');
  const outcome = JSON.parse(String(stored?.output));
  expect(outcome.ok).toBe(true);
  // Only the first row has a status, which is cut from 200 characters to 80. The fallback lets the
  // second row pass.
  expect(outcome.status?.length ?? 80).toBe(80);
});

const extras = {
  turn_cost: { total: 3 },
  thinking_summary: 't'.repeat(60_000),
  thinking_duration: 4,
  error_code: 'ATTACHMENT_UNREADABLE',
  mentions: ['x'],
};
/**
 * The last block has no type but still counts as text. The snapshot joins both texts with a line
 * break and drops the image.
 */
const blocks = [{ type: 'text', text: 'Look' }, { type: 'image', url: '/a.png' }, { text: 'here' }];
const message = (is_user: boolean) => ({ id: 7, is_user, content: blocks, additional_kwargs: extras });

test.each([
  ['the newest messages', sanitizePersistedMessageHistory],
  ['the whole history', sanitizeCompleteMessageHistory],
])('the device knows who wrote what: %s', (_, copy) => {
  const sender = { kind: 'user', user_id: '2', name: 'Ben' };
  // The sender may stand in either place, but the copy has it in `metadata`.
  for (const place of ['metadata', 'additional_kwargs'])
    expect(copy([{ ...message(true), [place]: { sender } }])).toMatchObject([{ metadata: { sender } }]);
});

test('the snapshot keeps the newest messages as text with the marks of the transcript', () => {
  const stored = sanitizePersistedMessageHistory([...Array(35).fill(message(true)), message(false), null]);
  // The last 20 of these 37 entries are 18 prompts, the reply and null, and without null 19
  // remain. The prompts share one id and aren't taken for repeats.
  expect(stored).toHaveLength(19);
  expect(stored[0]).toEqual({
    id: '7',
    is_user: true,
    content: 'Look\nhere',
    additional_kwargs: {
      turn_cost: { total: 3 },
      delivery_error: 'reply',
      error_code: 'ATTACHMENT_UNREADABLE',
    },
  });
  // The flag records that the summary was cut from 60,000 characters. A prompt, as above, loses
  // its summary altogether.
  expect(stored.at(-1)?.additional_kwargs).toMatchObject({
    thinking_summary: 't'.repeat(50_000),
    thinking_summary_truncated: true,
    thinking_duration: 4,
  });
});

test('the complete form keeps every message with its blocks', () => {
  const stored = sanitizeCompleteMessageHistory(Array(35).fill({ ...message(false), feedback: 'up' }));
  expect(stored).toHaveLength(35);
  expect(stored[0]).toMatchObject({
    content: blocks,
    feedback: 'up',
    additional_kwargs: { mentions: ['x'] },
  });
  expect(stored[0]?.additional_kwargs?.thinking_summary).toHaveLength(50_000);
});
