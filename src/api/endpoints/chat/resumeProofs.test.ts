/*
 * Pins down how `resumeProofs` describes the part of a reply that a client holds, and how it
 * rebuilds the whole reply from a shortened answer. Small builders make finished calls, running
 * calls and bases, so that each test spells out only the fields it is about. The cases go from the
 * checksum and single signatures to whole queries, then to packing under a budget and merging.
 */
import { crc32Utf16 } from '@/lib/crc32';
import {
  applyResumeDelta,
  coveredToolProof,
  packResumeProofs,
  type ResumeBase,
  resumeQuery,
  toolSignature,
} from './resumeProofs';

const done = (id: string) => ({ id, status: 'completed', text_offset: 0, input: {} });
const running = (id: string) => ({ id, status: 'running' });
const base = (part: Partial<ResumeBase>): ResumeBase => ({ text: '', thinking: '', tools: [], ...part });

// An ordinary CRC-32 of the UTF-8 bytes would be 352441c2, so this value also fixes the encoding.
test('the checksum is the one the server computes', () => expect(crc32Utf16('abc')).toBe('ad957ab0'));

// The separator is shown as "|" to keep the table readable. In the signatures, the empty third
// part means no text offset, and the last part is 1 for `input: {}`, because only a missing or
// null input counts as 0.
test.each([
  ['finished', done('a'), 'a|completed|0|1'],
  ['failed', { id: 'a', status: 'failed' }, 'a|error||0'],
  ['running', running('a'), null],
  ['cut', { ...done('a'), detailsTruncated: true }, null],
  [
    'cut, to be read later',
    { ...done('a'), detailsTruncated: true, detailsDeferred: true },
    'a|completed|0|1',
  ],
  ['left out', { ...done('a'), detailsOmitted: true }, null],
  ['nothing', null, null],
])('a tool call, %s', (_, tool, signature) =>
  expect(toolSignature(tool)?.replaceAll('\u0001', '|') ?? null).toBe(signature),
);

// The unfinished `b` ends the leading run, so `have_tools` is 1. The longer proof reaches `c` at
// position 2 and so covers 3 calls, with `b` open at position 1; `d` comes after the last finished
// call and is left out.
test('running tool calls are listed up to the last finished one', () => {
  const proof = resumeQuery(
    base({ tools: [done('a'), running('b'), done('c'), running('d')], sessionId: 's' }),
  );
  expect(proof).toMatchObject({
    have_tools: '1',
    have_tools_n: '3',
    have_tools_open: '1',
    have_session: 's',
  });
  // A session id alone proves nothing about the text or tools, so it isn't sent by itself.
  expect(resumeQuery(base({ sessionId: 's' }))).toEqual({});
});

// The 33rd running call ends the loop before `z` is reached. The last finished call seen is then
// `a`, and everything after it is cut off again.
test('at most 32 running tool calls are covered', () => {
  const many = Array.from({ length: 40 }, (_, i) => running(`r${i}`));
  const { lines, open } = coveredToolProof([done('a'), ...many, done('z')]);
  expect([lines.length, open.length]).toEqual([1, 0]);
});

test('if room is short, proofs leave out running tool calls, and later replies get none', () => {
  const first = base({ text: 'one', tools: [done('a'), running('b'), done('c')] });
  const bases = new Map([
    ['1', first],
    ['2', { ...first, text: 'two' }],
    ['3', base({ text: 'x' })],
  ]);
  const size = (budget: number) => {
    const { proofs } = packResumeProofs(bases, budget);
    expect(JSON.stringify(proofs).length).toBeLessThanOrEqual(budget);
    return Object.entries(proofs).map(([id, proof]) => id + ('have_tools_n' in proof ? '+' : ''));
  };
  expect(size(1500)).toEqual(['1+', '2+', '3']);
  // With 60 characters less, the parameters about running calls fit for one reply but not for
  // both, and the earlier reply gets them.
  const short = JSON.stringify(packResumeProofs(bases, 1500).proofs).length - 60;
  expect(size(short)).toEqual(['1+', '2', '3']);
  // The second reply no longer fits, and packing stops there without trying the third.
  expect(size(150)).toEqual(['1']);
});

// Position 7 is outside the two held tools, so that entry is ignored. The offsets and
// `tool_calls_open` must be gone from the result, as `toEqual` would report them.
test.each([
  ['a piece', { partial_offset: 5, partial_content: '!' }, { partial_content: 'hello!' }],
  [
    'an offset beyond what is held',
    { partial_offset: 99, partial_content: '!' },
    { partial_content: 'hello world!' },
  ],
  [
    'an open step replaced',
    {
      tool_calls_offset: 2,
      tool_calls_open: [
        [1, 'B'],
        [7, 'X'],
      ],
      tool_calls: ['c'],
    },
    { tool_calls: ['a', 'B', 'c'] },
  ],
  ['whole texts', { partial_content: 'all' }, { partial_content: 'all' }],
])('a state with %s', (_, state, whole) =>
  expect(applyResumeDelta(state, base({ text: 'hello world', tools: ['a', 'b'] }))).toEqual(whole),
);
