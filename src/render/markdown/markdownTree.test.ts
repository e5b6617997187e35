/*
 * Tests how long texts are cut into chunks, and the tree made from parsed tokens: item numbers,
 * the limit on pictures and the sites named beside links.
 */
import { type MarkdownElement, textChunks } from './markdownElement';
import { messageParser } from './markdownParser';
import { markdownTree } from './markdownTree';

test('a long text is cut between words, and nothing of it is lost', () => {
  const text = `${'中文和 some words '.repeat(1000)}${'👩‍👩‍👧 '.repeat(1000)}${'x'.repeat(4001)}${'🌊'.repeat(3000)}`;
  const pieces = textChunks(text);
  expect(pieces.join('')).toBe(text);
  // A piece that starts with a low surrogate would mean that an emoji was cut in half.
  expect(pieces.filter((piece) => /^[\udc00-\udfff]/.test(piece))).toEqual([]);
  expect(Math.max(...pieces.map(({ length }) => length))).toBeLessThanOrEqual(4000);
  // The last three pieces end in the long runs of 'x' and waves, which offer no space or Chinese
  // character to cut at.
  expect(pieces.slice(0, -3).filter((piece) => !/[\s中文和]$/.test(piece))).toEqual([]);
});

test('items whose number breaks the sequence have an attribute with it', () => {
  const [list] = markdownTree(messageParser.parse('1. a\n2. b\n2. c\n4. d', {}));
  // The 4 is marked although it is the fourth item: after the second 2, a 3 would be next.
  expect(list?.children.map(({ attributes }) => attributes.number)).toEqual([undefined, undefined, '2', '4']);
});

const textIn = ({ content, children }: MarkdownElement): string => content + children.map(textIn).join('');

test('pictures beyond the limit are replaced by their alt text', () => {
  const [paragraph] = markdownTree(messageParser.parse('![A boat](a.png) '.repeat(301), {}));
  const parts = paragraph?.children[0]?.children ?? [];
  expect(parts.filter(({ type }) => type === 'image')).toHaveLength(300);
  // Pictures add no text, so only the alt text of the 301st is left between the spaces.
  expect(parts.map(textIn).join('').trim()).toBe('A boat');
});

test.each([
  ['[Your bank](//evil.com), **[bank.com](//evil.com)**', 'Your bank, bank.com (evil.com)'],
  ['https://a.com/x, www.a.com', 'https://a.com/x, www.a.com'],
  ['[bank.com ![](a.png)](//evil.com)', 'bank.com  (evil.com)'],
])('%s is drawn as %s', (text, drawn) => {
  expect(markdownTree(messageParser.parse(text, {})).map(textIn).join('')).toBe(drawn);
});
