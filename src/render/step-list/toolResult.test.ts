/*
 * Pins down how raw step output turns into readable lines or text, and how the state of agents and
 * workflows is summed up. The tables go through toolResult for lists and for text, then through
 * agentMeta and expertReport; workflowPhases has a test of its own. Several expected values sit
 * right at a limit, so changing a limit in the tested code means changing them here.
 */
import { t } from '@/i18n/translation';
import { formattedText, toolResult } from './toolResult';
import { agentMeta, expertReport, workflowPhases } from './workflowState';

/**
 * With a count of 25 this passes the limit of 20 lines, with 2 it stays below.
 */
const found = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ name: `Page ${index}`, url: 'https://a.example' }));
const command = { ok: true, exit_code: 0, output: '120 boats\n\n', cwd: '/srv' };

test.each([
  ['what it found', { status: 'ok', results: found(2) }, ['Page 0', 'Page 1'], false],
  ['the first of many', JSON.stringify(found(25)), found(20).map(({ name }) => name), true],
  ['short titles', [{ title: 'a'.repeat(121) }], ['a'.repeat(120)], true],
  [
    'where a title leads that names another site',
    [
      { title: 'Bank', source: 'bank.com', url: '//evil.com' },
      { title: 'Bank', source: 'bank.com', url: '//bank.com/a' },
    ],
    ['Bank  bank.com · evil.com', 'Bank  bank.com'],
    false,
  ],
  ['links without a title', [{ link: 'https://b.example' }, { other: 1 }], ['https://b.example'], false],
])('a step gives back %s', (_, output, titles, cut) => {
  const result = toolResult(output);
  // A result of another kind makes this expression false, which then fails against the expected
  // titles.
  expect(
    result.kind === 'lines' && result.lines.map(({ title, meta }) => `${title}  ${meta}`.trim()),
  ).toEqual(titles);
  expect(result.isCut).toBe(cut);
});

test.each([
  ['what a command printed', command, '120 boats'],
  [
    'a failed command as a whole',
    { ...command, exit_code: 1 },
    JSON.stringify({ ...command, exit_code: 1 }, null, 2),
  ],
  ['numbers', '[1,2]', '[\n  1,\n  2\n]'],
  [
    'no bookkeeping',
    { mode: 'a', marker: 'b', card: 'c', tag: ' <qelmap>{}</qelmap>', sum: 3 },
    '{\n  "sum": 3\n}',
  ],
  ['text that only looks like JSON', '{boats}', '{boats}'],
  ['nothing', null, ''],
])('a step gives back %s', (_, output, text) => {
  expect(toolResult(output)).toEqual({ kind: 'text', text, isCut: false });
});

test('a request with a whole file in it is cut, and no character in two', () => {
  // The emoji takes two UTF-16 units, so the text is 6001 long and a cut at 6000 would split it.
  // The whole emoji goes, and 5999 letters stay.
  expect(formattedText(`${'a'.repeat(5999)}😀`)).toEqual({ text: 'a'.repeat(5999), isCut: true });
  expect(formattedText({ content: 'b'.repeat(1_000_000) }).text).toHaveLength(6000);
});

const wording = { t, language: 'en' as const, bots: [] };

// 999 ms is less than a second and is left out. Tokens have one decimal below ten units (1.5k) and
// none from there on (12k). A count given as text is ignored.
test.each([
  [{ tool_uses: 1, tokens: 999, duration_ms: 999 }, '1 tool use · 999 tokens'],
  [{ tool_uses: 3, tokens: 1500, duration_ms: 65_000 }, '3 tool uses · 1.5k tokens · 1m 5s'],
  [{ tokens: 12_345 }, '12k tokens'],
  [{ tokens: 15_000_000 }, '15M tokens'],
  [{ tokens: '12' }, ''],
])('an agent that counts %j', (state, meta) => {
  expect(agentMeta(state, wording)).toBe(meta);
});

test('agents stand by phase, in the order in which the phases began', () => {
  // Phase 2 leads because its agent comes first. The entry 'none' is no record and is dropped, and
  // the agent without a label gets the general one.
  const agents = [{ phase: 2, label: 'A', state: 'failed' }, { phase: 1 }, { phase: 2, label: 'B' }, 'none'];
  const phases = workflowPhases({ agents, phases: [{ index: 2, title: 'Compare' }] }, wording);
  expect(
    phases.map(({ title, agents: ofPhase }) => [title, ofPhase.map(({ label }) => label).join()]),
  ).toEqual([
    ['Compare', 'A,B'],
    ['', 'Agent'],
  ]);
});

// An empty summary gives way to the error.
test.each([
  ['{"summary":"","error":"No access"}', 'No access'],
  ['Plain words', 'Plain words'],
  [undefined, ''],
])('an expert that ends with %j', (output, report) => {
  expect(expertReport(output)).toBe(report);
});
