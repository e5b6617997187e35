/*
 * Compares the inline HTML of messageParser with what is expected for addresses, emphasis beside
 * Chinese text, quotes and line breaks. A second test limits the work that open brackets may
 * cause.
 */
import { messageParser } from './markdownParser';

// The host 'Österreich' is put in lower case before it is encoded, while 'Ann@' before it keeps
// its capital. '%FF' stays encoded in the visible words, because alone it isn't valid UTF-8.
test.each([
  ['https://example.com/a', '<a href="https://example.com/a">https://example.com/a</a>'],
  ['`https://a.cn/b\\_c`', '<code>https://a.cn/b\\_c</code>'],
  ['www.example.com', '<a href="http://www.example.com">www.example.com</a>'],
  ['_Web: https://a.cn_', '<em>Web: <a href="https://a.cn">https://a.cn</a></em>'],
  ['__Web: https://a.cn__', '<strong>Web: <a href="https://a.cn">https://a.cn</a></strong>'],
  ['_a https://a.cn/b_, c', '<em>a <a href="https://a.cn/b">https://a.cn/b</a></em>, c'],
  ['邮箱：ann@a.cn。', '邮箱：<a href="mailto:ann@a.cn">ann@a.cn</a>。'],
  ['https://a.cn/b[1](/c)', '<a href="https://a.cn/b">https://a.cn/b</a><a href="/c">1</a>'],
  [
    'https://Ann@Österreich.gv.at/Ä',
    '<a href="https://Ann@xn--sterreich-z7a.gv.at/%C3%84">https://Ann@Österreich.gv.at/Ä</a>',
  ],
  ['next.js', 'next.js'],
  ['anna@example.com', '<a href="mailto:anna@example.com">anna@example.com</a>'],
  [
    'https://a.b/sea%20map/%E6%B8%AF%E5%8F%A3/%FF',
    '<a href="https://a.b/sea%20map/%E6%B8%AF%E5%8F%A3/%FF">https://a.b/sea%20map/港口/%FF</a>',
  ],
  ['**“引号”**的', '<strong>“引号”</strong>的'],
  ['__“引号”__的', '__“引号”__的'],
  ['a*b*c', 'a<em>b</em>c'],
  ['<b>x</b>', '&lt;b&gt;x&lt;/b&gt;'],
  ['(c) 1 +- 2... --format "x"', '(c) 1 +- 2... --format “x”'],
  ['one\ntwo', 'one<br>\ntwo'],
])('%s', (text, html) => {
  expect(messageParser.renderInline(text)).toBe(html);
});

test('a text with many open brackets is parsed quickly', () => {
  // Counting calls instead of time makes the result independent of the machine's speed.
  const step = jest.spyOn(messageParser.inline, 'skipToken');
  messageParser.parse('['.repeat(1000), {});
  // That is fewer than 30 calls per bracket on average.
  expect(step.mock.calls.length).toBeLessThan(30_000);
});
