/*
 * Checks which end of a long output is kept, and which running step new output is added to.
 */
import { appendToolProgress, boundedToolProgress, localOutputTail } from './toolProgress';

// The limit is 4096 bytes of UTF-8, but the lengths here count UTF-16 units. 4092 + 3 bytes leave
// no room for a second '中', which gives 4093 units. An emoji takes 4 bytes and 2 units: after 4093
// bytes it is dropped whole, after 4092 it just fits, giving 4094. Half an emoji counts as 3
// bytes.
test.each([
  ['plain', 'a'.repeat(5000), 4096],
  ['a character of three bytes at the cut', `${'中'.repeat(10)}${'a'.repeat(4092)}`, 4093],
  ['an emoji at the cut', `😀${'a'.repeat(4093)}`, 4093],
  ['an emoji that just fits', `x😀${'a'.repeat(4092)}`, 4094],
  ['half an emoji', `x\udc00${'a'.repeat(4093)}`, 4094],
])('the kept end of a long output: %s', (_, text, length) => {
  expect(localOutputTail(text)).toBe(text.slice(-length));
  expect(boundedToolProgress(text).progressTruncated).toBe(true);
});

const run = { id: 'a', name: 'run', status: 'running' };
const done = { id: 'b', name: 'run', status: 'completed' };
const printed = { ...run, progress: 'x', progressTruncated: false };

// Null stands for no change, which has to return the very same list.
test.each([
  ['the only one of its name', [run, done], { tool: 'run', text: 'x' }, [printed, done]],
  ['one of two', [run, { ...run, id: 'c' }], { tool: 'run', text: 'x' }, null],
  ['one that has ended', [run, done], { id: 'b', text: 'x' }, null],
  ['its state only', [run], { call_id: 'a', state: { step: 2 } }, [{ ...run, state: { step: 2 } }]],
  ['nothing', [run], { id: 'a' }, null],
])('output belongs to a running step: %s', (_, tools, event, expected) => {
  const next = appendToolProgress(tools, { type: 'tool_progress', ...event });
  if (expected) expect(next).toEqual(expected);
  else expect(next).toBe(tools);
});
