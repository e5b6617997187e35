/*
 * Checks the trip from picked options to message text and back. Composing turns the picks into
 * text; recognising then decides whether a text could have come from the form, and parsing cuts it
 * into one answer per question. With a single question the text is compared with the options,
 * while with several only the question lines, their order and the presence of answers count.
 */
import { composeAskAnswer, isComposedAskAnswer, parseAskAnswers } from './askAnswers';
import type { AskItem } from './askRecords';

const item = (options: string[], multiple = false, question = 'Q'): AskItem => ({
  question,
  options,
  multiple,
});
/**
 * The blank after "Q1" is deliberate: question lines are trimmed when composing and when
 * searching, so both use "Q1" plus a line break.
 */
const two = [item(['A', 'B'], true, 'Q1 '), item(['C', 'D'], false, 'Q2')];

test.each([
  ['one question', [item(['A', 'B'])], [['  A ', '', 'B']], false, 'A, B'],
  ['nothing chosen', [item(['A', 'B'])], [], true, '跳过'],
  ['two questions', two, [['A', 'B'], []], false, 'Q1\nA, B\n\nQ2\nSkipped'],
])('an answer is composed and recognised: %s', (_, items, answers, chinese, text) => {
  expect(composeAskAnswer(items, answers, chinese)).toBe(text);
  // Multiple choice is switched on for the first row, whose "A, B" would be refused as an answer
  // to a single-choice question.
  expect(
    isComposedAskAnswer(
      items.map((one) => ({ ...one, multiple: true })),
      text,
    ),
  ).toBe(true);
});

// An answer ends where the next question found in the text starts, whatever its position in the
// list. Text after the last answer therefore belongs to it, as "and more" does.
test.each([
  ['line ends of another system', 'Q1\r\nA\r\n\r\nQ2\r\nC', ['A', 'C']],
  ['another order', 'Q2\nC\n\nQ1\nA\n\nand more', ['A\n\nand more', 'C']],
  ['a question is missing', 'Q1\nA', ['A', null]],
  ['empty answer', 'Q1\n\n\nQ2\nC', [null, 'C']],
  ['free text', 'No idea', [null, null]],
])('answers by question: %s', (_, text, expected) => {
  expect(parseAskAnswers(two, text)).toEqual(expected);
});

/**
 * With "A, B" these make eleven options, one over the limit for comparing combinations. Only
 * splitting at the joiner is left, and its part "A" is no option.
 */
const many = Array.from({ length: 10 }, (_, index) => `n${index}`);

test.each([
  ['an option', item(['A', 'B']), 'A', true],
  ['an option with blanks around it', item([' A ', 'B']), 'A', true],
  ['skipped in another language', item(['A', 'B']), '跳過', true],
  ['own words', item(['A', 'B']), 'Neither', false],
  ['two where one was asked for', item(['A', 'B']), 'A, B', false],
  ['several in any order', item(['A', 'B', 'C'], true), 'B、A', true],
  ['one that was not offered', item(['A', 'B', 'C'], true), 'A, D', false],
  ['options that hold the joiner', item(['A, B', 'C'], true), 'A, B, C', true],
  ['the same among too many options', item(['A, B', ...many], true), 'A, B, n1', false],
])('a message that only repeats choices: %s', (_, one, text, expected) => {
  expect(isComposedAskAnswer([one], text)).toBe(expected);
});

// Options aren't compared here, so "my own words" passes. In the first row, trimming removes the
// line break after "Q2", and its question line is no longer found.
test.each([
  ['Q1\nA\n\nQ2\n', false],
  ['Q2\nC\n\nQ1\nA', false],
  ['Well: Q1\nA\n\nQ2\nC', false],
  ['Q1\nmy own words\n\nQ2\nC', true],
])('%j answers both questions in their order: %s', (text, expected) => {
  expect(isComposedAskAnswer(two, text)).toBe(expected);
});
