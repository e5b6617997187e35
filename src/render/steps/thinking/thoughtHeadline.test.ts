import { sentenceEnd } from './sentences';
import { thoughtHeadline } from './thoughtHeadline';
import { baseVerb, gerund } from './verbForms';

test.each([
  ["I'm going to check the upload limits first. Then I'll compare.", 'Checking the upload limits first'],
  ['Okay. Let me look at the failing test.', 'Looking at the failing test'],
  ['Okay.\nLet me look at the failing test.', 'Looking at the failing test'],
  ['I checked the logs and fix the retry loop.', 'Checking the logs and fixing the retry loop'],
  ["I've found the fault in the parser.", 'Found the fault in the parser'],
  ['I think the cache key is wrong because the locale is missing.', 'The cache key is wrong'],
  [
    'We should double check every translation file in the mobile bundle against the server templates today.',
    'Double-checking every translation file in the mobile bundle',
  ],
  ['Since the list is old, I will also need to read the new one.', 'Reading the new one'],
  ['It seems likely that both quays are counted twice.', 'Likely that both quays are counted twice'],
  ['Note that the harbour has two quays.', 'The harbour has two quays'],
  ["I'd better double-check the dates.", 'Double-checking the dates'],
  ['**Reading** the `config` file', 'Reading the config file'],
  ['好的，我先检查一下上传限制，然后再比较两个方案。', '检查一下上传限制'],
  [
    '因为用户上传的文件太大，所以需要先压缩图片再重新上传到服务器并且通知用户检查结果是否正确',
    '需要先压缩图片再重新上传到服务器',
  ],
  ['我們需要比较两个方案。', '比较两个方案'],
  ['好像少了一个文件。', '好像少了一个文件'],
  ['', ''],
])('%s', (thought, headline) => {
  expect(thoughtHeadline(thought)).toBe(headline);
});

test('the headline of very long thoughts is short and found quickly', () => {
  const thought = 'and the boats that lie there, '.repeat(20_000);
  const begun = process.cpuUsage();
  expect(thoughtHeadline(thought).length).toBeLessThanOrEqual(66);
  expect(thoughtHeadline('船在那里'.repeat(20_000))).toHaveLength(28);
  // Measures CPU time, because other tests may run at the same time.
  expect(process.cpuUsage(begun).user).toBeLessThan(2_000_000);
});

test.each([
  ['Use e.g. the cache', -1],
  ['Done.', -1],
  ['完成。', 3],
  ['He said "Go." Then he went.', 13],
  ['One line\nand another', 8],
])('the first sentence of "%s" ends at %i', (text, end) => {
  expect(sentenceEnd(text, 0)).toBe(end);
});

test.each([
  ['run', 'running'],
  ['make', 'making'],
  ['tie', 'tying'],
  ['see', 'seeing'],
  ['be', 'being'],
  ['open', 'opening'],
  ['double-check', 'double-checking'],
  ['bring', 'bring'],
])('%s: %s', (verb, form) => {
  expect(gerund(verb)).toBe(form);
});

test.each([
  ['checked', 'check'],
  ['used', 'use'],
  ['tries', 'try'],
  ['stopped', 'stop'],
  ['thought', 'think'],
  ['wanted', ''],
])('%s comes from "%s"', (form, verb) => {
  expect(baseVerb(form)).toBe(verb);
});
