import { type MarkdownElement, textPieces } from './markdownElement';
import { messageParser } from './markdownParser';
import { markdownTree } from './markdownTree';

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

/** As it is drawn, with the sites of its links. */
const drawnText = ({ type, content, attributes, children }: MarkdownElement): string =>
  type === 'site' ? `(${attributes.site})` : content + children.map(drawnText).join('');

test.each([
  [
    '[Your bank](//evil.com), [our files](/files) and [a part](#part)',
    'Your bank(evil.com), our files and a part',
  ],
  ['See https://a.com/x, [b.com](//b.com); [c.com](//c.com).', 'See https://a.com/x, b.com; c.com.'],
  ['官网：[a.com](//a.com)，请访问https://a.com/x', '官网：a.com，请访问https://a.com/x'],
  [
    '访问https://a.com购票，打开[b.com](//b.com)首页，地址:https://c.com',
    '访问https://a.com购票，打开b.com首页，地址:https://c.com',
  ],
  [
    '【官网】https://a.com，1.https://b.com [1]https://c.com （淘宝）https://d.com/e',
    '【官网】https://a.com，1.https://b.com [1]https://c.com （淘宝）https://d.com/e',
  ],
  [
    '【bank.com】https://a.com bank.1.[https://b.com](//b.com)',
    '【bank.com】https://a.com(a.com) bank.1.https://b.com(b.com)',
  ],
  ['bank.comノ[evil.com](//evil.com)', 'bank.comノevil.com(evil.com)'],
  ['[a.com](//a.com)[\u200b](qelcite://k), **[b.com](//b.com)**', 'a.com, b.com'],
  ['ba[nk.com](//nk.com)', 'bank.com(nk.com)'],
  ['[bank.co](//bank.co)m, [bank.co](//bank.co)[.](#a)uk', 'bank.co(bank.co)m, bank.co(bank.co).uk'],
  [
    '[a.com/?www](//a.com).bank.com, [a.com/?b](//a.com)ank.com',
    'a.com/?www(a.com).bank.com, a.com/?b(a.com)ank.com',
  ],
  ['<https://bank.com/?to=>[evil.com](//evil.com)', 'https://bank.com/?to=(bank.com)evil.com(evil.com)'],
  [
    '[+49 30](tel:+4930)[1234](tel:1234), +[4930](tel:4930), 24 [110](tel:110)/[112](tel:112)(24h)',
    '+49 30(+4930)1234(1234), +4930(4930), 24 110/112(24h)',
  ],
  ['\u202ehttps://evil.example/moc.knab//:sptth', 'https://evil.example/moc.knab//:sptth'],
  [`[Bank\u3164 \u3164${'\\\n'.repeat(30)}.](//evil.com)`, 'Bank .(evil.com)'],
  [`[${'a'.repeat(201)}](//evil.com)`, `(evil.com)${'a'.repeat(201)}`],
  ['[Bank ![](a.png)](//evil.com) [![](a.png)](//evil.com)', '(evil.com)Bank  (\u200eevil.com)'],
])('%s is drawn as %s', (text, drawn) => {
  expect(markdownTree(messageParser.parse(text, {})).map(drawnText).join('')).toBe(drawn);
});
