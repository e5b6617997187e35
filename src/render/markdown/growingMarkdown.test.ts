/*
 * Checks the incremental reader against a complete parse of the same text, after every step of its
 * growth. Sample replies, the examples of the CommonMark specification and long lists and tables
 * are fed in random pieces, which fixed seeds make repeatable. The other tests check what is
 * reused: the same objects, few parsed cells, and nothing of a text that began differently.
 */
import { replySamples } from '../gallery/replySamples';
import { growingMarkdown } from './growingMarkdown';
import { messageParser } from './markdownParser';
import { markdownTree } from './markdownTree';

const { tests: examples }: { tests: readonly { markdown: string }[] } = require('commonmark-spec');

/**
 * The product stays far below 2 ** 53, so it is exact. A seed of 0 would give zeros forever, which
 * is why callers pass number + 1.
 */
function randomNumbers(seed: number) {
  let state = seed;
  return (below: number) => {
    state = (state * 48271) % 2147483647;
    return state % below;
  };
}

function expectSameWhileGrowing(text: string, seed: number, maxStep: number) {
  const next = randomNumbers(seed);
  const read = growingMarkdown(messageParser);
  for (let end = 0; end < text.length; ) {
    end = Math.min(text.length, end + 1 + next(maxStep));
    const part = text.slice(0, end);
    // The border between finished and unfinished text jumps at random, even backwards, and must
    // not change the result.
    const finished = part.slice(0, next(end + 1));
    const parsed = markdownTree(messageParser.parse(part, {}));
    expect({ part, elements: read(part.slice(finished.length), finished) }).toEqual({
      part,
      elements: parsed,
    });
  }
}

test.each(Object.entries(replySamples))(
  'a growing text gives the same elements as a complete one: %s',
  (_, text) => {
    expectSameWhileGrowing(text, 1, 40);
    expectSameWhileGrowing(text, 2, 7);
  },
);

test('growing texts with all constructs give the same elements as complete ones', () => {
  const texts = examples.map(({ markdown }) => markdown.replaceAll('→', '\t'));
  const next = randomNumbers(3);
  texts.forEach((text, number) => {
    const other = texts[next(texts.length)] ?? '';
    const gap = '\n'.repeat(next(3));
    expectSameWhileGrowing(text + gap + other + gap + text, number + 1, 12);
  });
});

test('growing lists and tables give the same elements as complete ones', () => {
  const many = (line: (number: number) => string) => Array.from({ length: 45 }, (_, at) => line(at + 1));
  const texts = [
    many((number) => `${number % 30 || 7}. Item ${number}\n   - with [a]\n`),
    many((number) => `- [ ] task ${number}${number % 9 ? '' : '\n'}\n`),
    ['| a | b |\n|--:|---|\n', ...many((number) => `| ${number} | [a] |\n`), 'Words below'],
  ].map((lines) => lines.join(''));
  texts.forEach((text, number) => {
    expectSameWhileGrowing(`Above:\n${text}\n\n[a]: /b\n\n${text}`, number + 1, 60);
  });
});

test('what has not changed is the same object', () => {
  const read = growingMarkdown(messageParser);
  const before = read('# Title\n\n- one\n- two [a]\n\nLast wor');
  const after = read('# Title\n\n- one\n- two [a]\n\nLast words\n\n[a]: /b\n');
  expect(after[0]).toBe(before[0]);
  expect(after[1]?.children[0]).toBe(before[1]?.children[0]);
  // The definition makes a link of [a], so only the second item may be a new object.
  expect(after[1]?.children[1]).not.toBe(before[1]?.children[1]);
});

test('only the new cells of a growing table are parsed', () => {
  const read = growingMarkdown(messageParser);
  const table = `| a | b |\n|---|---|\n${'| *one* | two |\n| three | four |\n'.repeat(200)}`;
  read(table);
  const reading = jest.spyOn(messageParser.inline, 'parse');
  read(`${table}| five | two |\n`);
  // "two" is missing here because earlier cells had the same text. The spy starts after the first
  // read, so it counts the added row alone.
  expect(reading.mock.calls.map(([text]) => text)).toEqual(['five']);
  reading.mockRestore();
});

test('a text with another beginning is parsed again', () => {
  const read = growingMarkdown(messageParser);
  read('One\n\nTwo\n\nThree\n\nFour');
  // As long as the first text, so that only a comparison of the letters can tell them apart.
  const other = 'Uno\n\nTwo\n\nThree\n\nFour';
  expect(read(other)).toEqual(growingMarkdown(messageParser)(other));
  expect(read('')).toEqual([]);
});
