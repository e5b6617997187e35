import { messageParser } from './markdownParser';

test.each([
  ['https://example.com/a', '<a href="https://example.com/a">https://example.com/a</a>'],
  [
    '\\(https://a.cn/my\\_file\\*\\~b\\(c\\)?d=1\\&e\\)\\.',
    '(<a href="https://a.cn/my_file*~b(c)?d=1&amp;e">https://a.cn/my_file*~b(c)?d=1&amp;e</a>).',
  ],
  ['**https://a.cn/b_c\\_d**', '<strong><a href="https://a.cn/b_c_d">https://a.cn/b_c_d</a></strong>'],
  ['看www.a.cn/b\\_c快看', '看<a href="http://www.a.cn/b_c">www.a.cn/b_c</a>快看'],
  ['https://a.cn/b\\c\\_d', '<a href="https://a.cn/b">https://a.cn/b</a>\\c_d'],
  ['https://a.cn\\\\@b.cn/c', '<a href="https://a.cn">https://a.cn</a>\\@b.cn/c'],
  ['写信给max\\_m\\.a@a.cn\\_', '写信给<a href="mailto:max_m.a@a.cn">max_m.a@a.cn</a>_'],
  ['`https://a.cn/b\\_c`', '<code>https://a.cn/b\\_c</code>'],
  ['www.example.com', '<a href="http://www.example.com">www.example.com</a>'],
  ['打开https://a.cn购票', '打开<a href="https://a.cn">https://a.cn</a>购票'],
  ['看https://b23.tv/Ab1快看', '看<a href="https://b23.tv/Ab1">https://b23.tv/Ab1</a>快看'],
  ['**https://a.cn/b**快看', '<strong><a href="https://a.cn/b">https://a.cn/b</a></strong>快看'],
  ['www.a.cn/b快看', '<a href="http://www.a.cn/b">www.a.cn/b</a>快看'],
  ['_Web: https://a.cn_', '<em>Web: <a href="https://a.cn">https://a.cn</a></em>'],
  ['__Web: https://a.cn__', '<strong>Web: <a href="https://a.cn">https://a.cn</a></strong>'],
  ['_a https://a.cn/b_, c', '<em>a <a href="https://a.cn/b">https://a.cn/b</a></em>, c'],
  ['_a https://a.cn/b\\_c_', '<em>a <a href="https://a.cn/b_c">https://a.cn/b_c</a></em>'],
  ['_a_ https://a.cn/b_', '<em>a</em> <a href="https://a.cn/b_">https://a.cn/b_</a>'],
  ['www.a.cn购票', '<a href="http://www.a.cn">www.a.cn</a>购票'],
  ['登录www.a.cn/b查询', '登录<a href="http://www.a.cn/b">www.a.cn/b</a>查询'],
  ['写信给ann@a.cn联系', '写信给<a href="mailto:ann@a.cn">ann@a.cn</a>联系'],
  ['苹果3@5.00元，react@18.2.0, icon@2x.png', '苹果3@5.00元，react@18.2.0, icon@2x.png'],
  ['邮箱:ann@a.cn', '邮箱:<a href="mailto:ann@a.cn">ann@a.cn</a>'],
  ['邮箱：ann@a.cn。', '邮箱：<a href="mailto:ann@a.cn">ann@a.cn</a>。'],
  ['my-www.a.cn, www.a', 'my-www.a.cn, www.a'],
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

test('a text of open brackets is read in few steps', () => {
  const step = jest.spyOn(messageParser.inline, 'skipToken');
  messageParser.parse('['.repeat(1000), {});
  expect(step.mock.calls.length).toBeLessThan(30_000);
});
