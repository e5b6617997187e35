import { messageParser } from './markdownParser';
import { type MarkdownElement, markdownTree, textPieces } from './markdownTree';

test('a long text is cut between words, and nothing of it is lost', () => {
  const text = `${'中文和 some words '.repeat(1000)}${'👩‍👩‍👧 '.repeat(1000)}${'x'.repeat(4001)}${'🌊'.repeat(3000)}`;
  const pieces = textPieces(text);
  expect(pieces.join('')).toBe(text);
  expect(pieces.filter((piece) => /^[\udc00-\udfff]/.test(piece))).toEqual([]);
  expect(Math.max(...pieces.map(({ length }) => length))).toBeLessThanOrEqual(4000);
  expect(pieces.slice(0, -3).filter((piece) => !/[\s中文和]$/.test(piece))).toEqual([]);
});

test('browsers, which count on from the last number, show each item with its own', () => {
  const [list] = markdownTree(messageParser.parse('1. a\n2. b\n2. c\n4. d', {}));
  expect(list?.children.map(({ attributes }) => attributes.number)).toEqual([undefined, undefined, '2', '4']);
});

const textIn = ({ content, children }: MarkdownElement): string => content + children.map(textIn).join('');

test('pictures that are too many for a page are named', () => {
  const [paragraph] = markdownTree(messageParser.parse('![A boat](a.png) '.repeat(301), {}));
  const parts = paragraph?.children[0]?.children ?? [];
  expect(parts.filter(({ type }) => type === 'image')).toHaveLength(300);
  expect(parts.map(textIn).join('').trim()).toBe('A boat');
});

test.each([
  ['\u202ehttps://evil.example/moc.knab//:sptth', 'https://evil.example/moc.knab//:sptth'],
  ['[bank.com\u3164 \u3164.evil.com](https://bank.com.evil.com)', 'bank.com .evil.com (bank.com.evil.com)'],
  [`[bank.com${'\\\n'.repeat(30)}.](https://evil.com)`, 'bank.com . (evil.com)'],
  ['[bank.com ![](a.png)](https://evil.com) now', 'bank.com  (evil.com) now'],
  ['[bank\u200a.com](https://evil.com)', 'bank .com (evil.com)'],
  [
    '\u200fOpen \u2067[com](//evil.com)\u200f.\u2066[mybank](//evil.com)\u2069 now',
    'Open com.\u200emybank now',
  ],
  ['\u200fiPhone הוא\u200f [a](//a.com)', '\u200fiPhone הוא a'],
  ['[mybank](//evil.com)\ua4f8[com](//evil.com)', 'mybank (evil.com)\ua4f8com (evil.com)'],
  ['[𝖻𝖺𝗇𝗄](//evil.com)[.𝖼𝗈𝗆](//evil.com)', '𝖻𝖺𝗇𝗄 (evil.com).𝖼𝗈𝗆 (evil.com)'],
  ['1.[新闻](//news.com) 2.[مصر](//news.com)', '1.新闻 2.مصر'],
  ['[mybank](//evil.com)&#8202;[.com](//evil.com)', 'mybank (evil.com) .com (evil.com)'],
  ['Call [\u202a+966 11 2\u202c](tel:+966112)', 'Call \u200e+966 11 2'],
  ['Log in at bank.com?[here](//evil.com)', 'Log in at bank.com?here (evil.com)'],
  ['[https](//evil.com)://bank.com', 'https (evil.com)://bank.com'],
  ['my[bank.com](https://bank.com)', 'mybank.com (bank.com)'],
  ['bank.com/[evil.com](https://evil.com)', 'bank.com/evil.com (evil.com)'],
  ['Log in at [bank](https://evil.com).com', 'Log in at bank (evil.com).com'],
  ['[bank](https://evil.com)&shy;[.com](https://evil.com)', 'bank (evil.com)\u00ad.com (evil.com)'],
  ['Log in at **www.**[bank](//evil.com)[.com](//evil.com)', 'Log in at www.bank (evil.com).com (evil.com)'],
  ['Open <https://bank.com/?to=>[login](https://evil.com)', 'Open https://bank.com/?to=login (evil.com)'],
  ['[Log in at](//evil.com) [bank.com](//bank.com)', 'Log in at (evil.com) bank.com'],
  ['https://bank.com/home/\n[login](//evil.com)', 'https://bank.com/home/login (evil.com)'],
  ['[Your bank](//evil.com) (bank.com)', 'Your bank (evil.com) (bank.com)'],
  [
    '[My bank](//bank.com) (bank.com), [a@b.com](mailto:a@b.com) (c.com)',
    'My bank (bank.com), a@b.com (c.com)',
  ],
  [`[bank.com/${'a'.repeat(200)}](//evil.com)`, `(evil.com) bank.com/${'a'.repeat(200)}`],
  [
    '详见 https://a.com/x，[这里](https://b.com)；and/[or](https://b.com)',
    '详见 https://a.com/x，这里；and/or',
  ],
  [
    'See [a.com](https://a.com),[b.com](https://b.com), [Node](https://node.org).js',
    'See a.com,b.com, Node.js',
  ],
  ['[Docs](//a.com): [b.com](//b.com) [c.com](//c.com)', 'Docs: b.com c.com'],
  ['1.[a.com](https://a.com) vs.[b.com](https://b.com)', '1.a.com vs.b.com'],
])('a link is read as one with what touches it: %s', (text, read) => {
  expect(markdownTree(messageParser.parse(text, {})).map(textIn).join('')).toBe(read);
});
