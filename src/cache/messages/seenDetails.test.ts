/*
 * Checks that tool details and thoughts this device holds survive newer server pages that leave
 * them out. The merge cases go through mergeNewestMessagePage, and the last test calls
 * withFetchedDetails directly.
 */
import { type HistoryMessage, mergeNewestMessagePage } from './historyPages';
import { withFetchedDetails } from './seenDetails';

const whole = {
  id: 'call',
  name: 'memory',
  status: 'completed',
  input: { action: 'forget' },
  output: 'Gone',
};
const { input: _, output: __, ...rest } = whole;
/**
 * The same step as the server sends it later, without input and output but with both marks.
 */
const brief = { ...rest, detailsOmitted: true, detailsDeferred: true };

const reply = (step: object, more: Partial<HistoryMessage> = {}): HistoryMessage => ({
  id: 'a',
  is_user: false,
  content: 'Done.',
  tool_results: [step],
  ...more,
});
const later: HistoryMessage = { id: 'u', is_user: true, content: 'Thanks' };

test.each([
  ['known before', whole, brief, whole],
  ['told anew', whole, { ...whole, output: 'Kept' }, { ...whole, output: 'Kept' }],
  ['seen only while it ran', { ...whole, status: 'running' }, brief, brief],
  ['never seen', brief, brief, brief],
  ['of another step', { ...whole, id: 'other' }, brief, brief],
])('details that the server leaves out, %s', (_, held, told, expected) => {
  const [message] = mergeNewestMessagePage([reply(held)], [reply(told), later], true);
  expect(message?.tool_results).toEqual([expected]);
});

test('thoughts that were read whole are not cut later', () => {
  const thoughts = (thinking_summary: string, cut: boolean): Partial<HistoryMessage> => ({
    additional_kwargs: { thinking_summary, ...(cut && { thinking_summary_truncated: true }) },
  });
  const held = [reply(whole, thoughts('First this, then that', false))];
  // `toBe` asks for the same array: once the held details and thoughts are filled in, the page
  // brings nothing new.
  expect(mergeNewestMessagePage(held, [reply(brief, thoughts('First', true))], true)).toBe(held);
});

test("details that the server doesn't have aren't requested again", () => {
  // With nothing fetched, the step just loses its marks, so it no longer counts as cut.
  expect(withFetchedDetails(reply(brief), {}).tool_results).toEqual([rest]);
});
