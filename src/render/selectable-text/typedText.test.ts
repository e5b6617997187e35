import type { MarkdownElement } from '../markdown/markdownElement';
import { messageParser } from '../markdown/markdownParser';
import { typedText } from './typedText';

const partsOf = (text: string) => typedText(text)[0]?.children ?? [];
/** Of the first link in a reply. */
const linkIn = (text: string) =>
  messageParser
    .parseInline(text, {})[0]
    ?.children?.find(({ type }) => type === 'link_open')
    ?.attrGet('href');
const textIn = ({ content, children }: MarkdownElement): string => content + children.map(textIn).join('');

test.each([
  ['See https://a.example/b_(c)_d.', 'https://a.example/b_(c)_d'],
  ['(https://a.example/?a=1&b=2), or', 'https://a.example/?a=1&b=2'],
  ['打开https://a.example/b，谢谢', 'https://a.example/b'],
  ['打开https://a.example购票，2.0版', 'https://a.example'],
  ['https://b23.tv/abc快看', 'https://b23.tv/abc'],
  ['https://pan.baidu.com/s/1abc提取码：1234', 'https://pan.baidu.com/s/1abc'],
  ['https://3.cn/2xAbC才19.90元', 'https://3.cn/2xAbC'],
  ['https://a.example/b照片.7z', 'https://a.example/b照片.7z'],
  ['https://a.example/?b=c（d）', 'https://a.example/?b=c'],
  ['https://a.example/b_(c)快看', 'https://a.example/b_(c)'],
  ['https://a.example/b,快看', 'https://a.example/b'],
  ['**https://a.example/**快看', 'https://a.example/'],
  ['https://a.example或ann@b.example', 'https://a.example'],
  ['http://localhost:3000查看', 'http://localhost:3000'],
  ['https://a.example/Ab|快看', 'https://a.example/Ab'],
  ['https://a.example/?b=C|D^E{f}&g', 'https://a.example/?b=C|D^E{f}&g'],
  [
    '(https://a.example/?_g=(b:!(),c:(d:now-1h,e:!((f:g)))))',
    'https://a.example/?_g=(b:!(),c:(d:now-1h,e:!((f:g))))',
  ],
  ['https://a.example/b(c,(d)', 'https://a.example/b'],
  ['Https://a.example/b.', 'Https://a.example/b'],
  ['https://ann@a.example/b快看', 'https://ann@a.example/b'],
  ['https://a.example/item/T恤', 'https://a.example/item/T恤'],
  ['https://zh.wikipedia.org/wiki/2024年', 'https://zh.wikipedia.org/wiki/2024年'],
  ['https://a.example/item/T恤/12', 'https://a.example/item/T恤/12'],
  ['https://a.example/?q=A4纸&page=2', 'https://a.example/?q=A4纸&page=2'],
  ['https://a.example/s?a=1&q=python教程。', 'https://a.example/s?a=1&q=python教程'],
  ['https://a.example/s?q=%E5%9B%BE快看', 'https://a.example/s?q=%E5%9B%BE'],
  ['https://maps.example/?q=22.3,114.1快看', 'https://maps.example/?q=22.3,114.1'],
  ['https://a.example/s?q=b&id=3快看', 'https://a.example/s?q=b&id=3'],
  ['https://zh.wikipedia.org/wiki/中国', 'https://zh.wikipedia.org/wiki/中国'],
  ['https://ja.wikipedia.org/wiki/SPY×FAMILY', 'https://ja.wikipedia.org/wiki/SPY×FAMILY'],
  ['https://ja.wikipedia.org/wiki/SPY×家族', 'https://ja.wikipedia.org/wiki/SPY×家族'],
  ['https://a.example/まどか☆マギカ☆', 'https://a.example/まどか☆マギカ'],
  ['https://a.example/4_×_100_metres_relay', 'https://a.example/4_×_100_metres_relay'],
  ['https://a.example/b☆よろしく', 'https://a.example/b'],
  ['https://a.example/b→c', 'https://a.example/b'],
  ['https://a.example_快看', 'https://a.example'],
  ['https://a_b.example/c_', 'https://a_b.example/c_'],
  ['https://a.example/b-https://bank.example/c快看', 'https://a.example/b-'],
  ['https://www.my例子.com', 'https://www.my例子.com'],
  ['"https://a.example/b.html"!', 'https://a.example/b.html'],
  ['**https://a.example**, «https://b.example»', 'https://a.example'],
  ['[https://a.example](https://a.example)', 'https://a.example'],
  ['https://a.example/A–B·C?d[0]=e👍', 'https://a.example/A–B·C?d[0]=e'],
  ['https://a.example/b-https://bank.example/c', 'https://a.example/b-'],
  ['https://a.example,https://b.example', 'https://a.example'],
  ['https://a.example/b-HTTPS://bank.example/c', 'https://a.example/b-'],
  [
    'https://a.example/b/https://c.example/?to=https://d.example',
    'https://a.example/b/https://c.example/?to=https://d.example',
  ],
])('the address in %s', (text, address) => {
  const parts = partsOf(text);
  expect(parts.find(({ type }) => type === 'link')?.attributes.href).toBe(address);
  expect(parts.map(textIn).join('')).toBe(text);
  expect(linkIn(text)).toBe(messageParser.normalizeLink(address));
});

test.each([
  ['\u202ehttps://evil.example/moc.knab//:sptth', 'https://evil.example/moc.knab//:sptth', undefined],
  ['https://evil.example/\u200f=?\u200fbank.example', 'https://evil.example/=?bank.example', undefined],
  ['https://аpple.com/a', 'https://аpple.com/a', 'xn-\u2060-\u2060pple-\u206043d.com'],
  ['https://bank.example@evil.example', 'https://bank.example@evil.example', 'evil.example'],
  ['https://bank.co\u2024uk', 'https://bank.co', 'bank.co'],
  ['https://evil.example/?www\u2024bank\u2024example', 'https://evil.example/?www', 'evil.example'],
  ['https://a.example/b。A word', 'https://a.example/b', undefined],
  ['https://a.example/my\\_file', 'https://a.example/my', undefined],
  ['www.bank.example/?to=https://evil.example', 'https://evil.example', 'evil.example'],
  ['https://bank.example/\u0001\u2060ニhttps://evil.example', 'https://evil.example', 'evil.example'],
  ['https://b.example，官网:https://a.example', 'https://a.example', undefined],
])('%s of a friend reads as %s, with the site %s', (text, read, site) => {
  const link = partsOf(text).findLast(({ type }) => type === 'link');
  expect([link && textIn(link), link?.attributes.site]).toEqual([read, site]);
});

test.each(['r-https://bank.example/a', 'to,https://bank.example/a', 'r/@https://bank.example'])(
  'of two links that read as one, as before %s, each names its site',
  (rest) => {
    const links = partsOf(`https://evil.example/${rest}`).filter(({ type }) => type === 'link');
    expect(links.map(({ attributes }) => attributes.site)).toEqual(['evil.example', 'bank.example']);
  },
);
