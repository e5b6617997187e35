/*
 * Checks how thinking is split into titled steps, which title shows while more text may follow,
 * and how thoughts and verbs suit the interface.
 */
import { t } from '@/i18n/translation';
import { thinkingSteps, thinkingTitle } from './thinkingSteps';
import { thinkingVerb, thoughtMatchesUi } from './thinkingVerb';

const FIRST = 'I will check the limits of the upload. They are in the settings.';
const SECOND = 'Now I compare the two plans. One is cheaper.';
/**
 * 409 characters: above the 300 below which a step takes in the next paragraph, and under the 1200
 * above which a paragraph is cut.
 */
const LONG = `${FIRST} ${'The settings are long. '.repeat(15)}`.trim();

// When short paragraphs join, the later title wins; a heading keeps its title and takes in the
// plain paragraphs after it.
test.each([
  ['short paragraphs share a step', `${FIRST}\n\n${SECOND}`, ['Comparing the two plans']],
  [
    'a long one keeps its own',
    `${LONG}\n \n${SECOND}`,
    ['Checking the limits of the upload', 'Comparing the two plans'],
  ],
  ['a bold line', `**Planning the fix**\n${FIRST}\n\n${SECOND}`, ['Planning the fix']],
  ['a heading at the very end', '# Checking limits', ['Checking limits']],
])('steps of thinking: %s', (_, thinking, titles) => {
  expect(thinkingSteps(thinking).map(({ title }) => title)).toEqual(titles);
});

test('a long paragraph is cut at ends of sentences, and nothing of it is lost', () => {
  const sentence = `${'字'.repeat(99)}。`;
  const texts = (thinking: string) => thinkingSteps(thinking).map(({ text }) => text.length);
  // Of 3000 characters, 600 are cut off three times; the remaining 1200 are within the limit.
  expect(texts(sentence.repeat(30))).toEqual([600, 600, 600, 1200]);
  // Without an end of a sentence there is no place to cut.
  expect(texts('a'.repeat(2000))).toEqual([2000]);
});

// A heading needs a line break and a full stop needs following whitespace before either counts as
// finished.
test.each([
  ['a heading that may go on', '# Checking limits', ''],
  ['a sentence that may go on', 'I will check the limits.', ''],
  ['a finished sentence', 'I will check the limits. Th', 'Checking the limits'],
  ['the newest of many thoughts', `${LONG}\n\n`.repeat(30) + SECOND, 'Comparing the two plans'],
  ['no thoughts', undefined, ''],
])('the title while thinking: %s', (_, thinking, title) => {
  expect(thinkingTitle(thinking, true)).toBe(title);
});

test.each([
  ['Checking the limits', 'en', true],
  ['Checking the limits', 'zh-CN', false],
  ['检查 limits', 'zh-TW', true],
])('"%s" in an interface in %s: %s', (thought, language, fits) => {
  expect(thoughtMatchesUi(thought, language)).toBe(fits);
});

test('a reply always has the same verb', () => {
  expect([thinkingVerb(t, 'm1'), thinkingVerb(t, 'm1'), thinkingVerb(t, undefined)]).toEqual([
    'Crystallizing',
    'Crystallizing',
    'Thinking',
  ]);
});
