import { textIn } from '../markdown/markdownElement';
import { messageParser } from '../markdown/markdownParser';
import { typedText } from './typedText';

const linkIn = (text: string) =>
  messageParser
    .parseInline(text, {})[0]
    ?.children?.find(({ type }) => type === 'link_open')
    ?.attrGet('href');

test.each([
  ['See https://a.example/b_(c)_d.', 'https://a.example/b_(c)_d'],
  ['(https://a.example/?a=1&b=2), or', 'https://a.example/?a=1&b=2'],
  ['打开https://a.example/b，谢谢', 'https://a.example/b'],
  ['【https://a.example】', 'https://a.example'],
  ['（见https://a.example/b）。', 'https://a.example/b'],
  ['**https://a.example/**，', 'https://a.example/'],
  ['_Source: https://a.example/b_', 'https://a.example/b'],
  ['http://localhost:3000 now', 'http://localhost:3000'],
  ['Https://a.example/b!', 'Https://a.example/b'],
  ['https://zh.wikipedia.org/wiki/中国', 'https://zh.wikipedia.org/wiki/中国'],
  ['"https://a.example/b.html"!', 'https://a.example/b.html'],
  ['https://a.example/?to=https://b.example', 'https://a.example/?to=https://b.example'],
])('the address in %s', (text, address) => {
  const parts = typedText(text)[0]?.children ?? [];
  expect(parts.find(({ type }) => type === 'link')?.attributes.href).toBe(address);
  expect(parts.map(textIn).join('')).toBe(text);
  expect(linkIn(text)).toBe(messageParser.normalizeLink(address));
});

test("a URL that starts with another site's name shows its real host", () => {
  expect(typedText('https://bank.example@evil.example').map(textIn)).toEqual([
    'https://bank.example@evil.example (evil.example)',
  ]);
});
