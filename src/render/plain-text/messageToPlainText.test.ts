import { applyLanguage } from '@/i18n/translation';
import { quotePrefix } from '@/render/markup/replyQuote';
import { messageToHtml } from './messageToHtml';
import { messageToPlainText } from './messageToPlainText';

beforeEach(() => applyLanguage('en'));

test.each([
  [
    'marks',
    '## Title\n\nA **bold *nested*** *word*, [link](https://a.b/c_(d)), ~~no~~ `code`.',
    'Title\n\nA bold nested word, link, no code.',
  ],
  [
    'numbers in brackets, options and references',
    'In [1, 100], x[3], f(*args, **kwargs) --format "a" (c)[2].\n\n[1] Smith\n[2]: https://a.b',
    null,
  ],
  ['numbers that leave some out', '1. a\n3. b\n4. c', null],
  ['a list that only says 1', '1. a\n1. b', '1. a\n2. b'],
  ['a linked number', 'So it is[1](https://a.b).', 'So it is[1].'],
  [
    'marks of hidden sources',
    'So it is[1][2, 3], x[4].<sources>[1] a\n[2] b [3] c</sources>',
    'So it is, x[4].',
  ],
  [
    'names with underscores, products and prices',
    'my_app_image _x_ 2*3*4 a < b > c $5',
    'my_app_image x 2*3*4 a < b > c $5',
  ],
  [
    'code',
    '```c\n#include <stdio.h>\n\n\n\n# build\na[0] = **p;\n```',
    '#include <stdio.h>\n\n\n\n# build\na[0] = **p;',
  ],
  [
    'code in a list',
    '1. Run\n   ```sh\n   git add .\n     x\n   ```\n2. Done',
    '1. Run\ngit add .\n  x\n2. Done',
  ],
  ['inline code', 'Call `a[0]` and `` `x` ``', 'Call a[0] and `x`'],
  ['a table', '| A | B |\n|---|:-:|\n| 1 | `a\\|b` |', 'A  B\n\n1  a|b'],
  ['lists, quotes and rules', '- a\n  - b\n* * *\n> # T\n1. c', '• a\n  • b\n\nT\n1. c'],
  [
    'HTML and addresses',
    'a<br>b <b>c</b> <https://a.b> <a@b.c> <stdio.h>\\\n.',
    'a\nb c https://a.b a@b.c <stdio.h>\n.',
  ],
  ['escaped signs', '\\*a\\* \\# b', '*a* # b'],
  [
    'a file',
    'Here:<qelbuild>{"jobId":"1","resourceType":"file","file":{"name":"a_b_.pdf"}}</qelbuild>',
    'Here:[File] a_b_.pdf',
  ],
  ['sources and other cards', 'a<sources>[1]</sources><qelmap>{"q":"x"}</qelmap>', 'a'],
  ['nothing', undefined, ''],
])('plain text of %s', (_, message, plain) => {
  expect(messageToPlainText(message)).toBe(plain ?? message);
});

test('typed text is copied as it was typed', () => {
  const typed = '# not a *title*\n\n\n- <b>';
  const answered = quotePrefix({ mid: '1', name: 'Anna', text: 'Hi' });
  expect(messageToPlainText(`${answered}${typed}<qelapp>{"url":"x"}</qelapp>`, 'user')).toBe(typed);
});

test('the HTML of a message has its tables and code, but no links that only the app can open', () => {
  const reply = [
    '| a | b |\n|---|--:|\n| **1**<br>2 | `x  <y>` |',
    '```sh\ngit add .\n\n\n  ls [图表 1]\n```',
    '[in](/mine/apps) [out](https://a.b) ![name](/api/sandbox/c/files/download?path=x)[图表 1]',
    'Here:<qelbuild>{"jobId":"1","resourceType":"file","file":{"name":"a_b_.pdf"}}</qelbuild><script>',
  ].join('\n\n');
  const html = messageToHtml(reply).replace(/>\n(?=<)/g, '>');
  expect(html).toContain(
    '<td><strong>1</strong> 2</td><td style="text-align:right"><code>x  &lt;y&gt;</code></td>',
  );
  expect(html).toContain('<pre><code class="language-sh">git add .\n\n\n  ls [图表 1]\n</code></pre>');
  expect(html).toContain('<p><a>in</a> <a href="https://a.b">out</a> name</p>');
  expect(html).toContain('<p>Here:[File] a_b_.pdf&lt;script&gt;</p>');
  expect(messageToHtml('# <b>\nx', 'user')).toBe('<p># &lt;b&gt;<br>\nx</p>\n');
});
