import { messageToPlainText } from '@/render/plain-text/messageToPlainText';
import { healStreamingMarkdown } from '../markdown/healStreamingMarkdown';
import { markdownMedia } from '../media/transcriptMedia';
import { displayText, prepareReplyText } from './prepareReplyText';

const displayOf = (content: string, live = false) => displayText(prepareReplyText(content, { live }));
const typedOf = (content: string) => displayText(prepareReplyText(content, { variant: 'user' }));

const CARD = '0b5b6f9e-3d0a-4c58-9d43-1f1f3f3c7a01';
const OTHER = '0b5b6f9e-3d0a-4c58-9d43-1f1f3f3c7a02';
const cite = (id: string) => `<qelciteg>{"id":"${id}"}</qelciteg>`;
const IMAGE = '![a](/api/sandbox/c/files/download?path=db:1)';

test.each([
  ['formulas to copy', '```markdown\nSo $a^2 = 4$\n```', null],
  ['prose in a fence', '```\nHello world\n```', 'Hello world'],
  ['prose that ends before the backticks', '```text\nHello world```\n\nMore', 'Hello world\n\nMore'],
  ['data in a text fence', '```text\n{"a": 1}\n```', '```text\n{"a": 1}\n```'],
  ['a fence with a language', '```sql\nhello\n```', '```sql\nhello\n```'],
  ['a fence that closes with fewer backticks', '````\nHello\n```', '````\nHello\n```'],
  ['signs that people read', '`"他说“好”"` 他说“好”，a＜b，3∗4∗5，6′ 2″', null],
  [
    'markup in signs that only look like its own',
    '＊＊x＊＊ ＜a href＝“https://a.b”＞y＜/a＞ [z](https://a.b “t”)',
    '**x** [y](https://a.b) [z](https://a.b "t")',
  ],
  ['code with blank lines, HTML and dollars', '```js\na\n\n\n\n<b>x</b> $1 = 2$\n```', null],
  ['code of others with our words', '```xml\n<sources>\n  <a/>\n</sources>\n```\n`<sources>`', null],
  ['sources and suggestions', 'a<sources>`[1]`</sources> <suggestions>\n\nb</suggestions>c', 'a c'],
  ['code that only its indent marks', 'Run:\n\n    a[一] $3 = 3$\n\n\n\n\t<b>x</b>\n\nNow', null],
  ['a paragraph of a list', '- a\n\n    <b>b</b>', '- a\n\n    **b**'],
  ['indented code in a list', '1. Run\n\n    ```sh\n    echo “a”\n    ```', null],
  ['lone backticks of two paragraphs', 'a ` <b>b</b>\n \n<b>c</b> `', 'a ` **b**\n \n**c** `'],
  ['two backticks around one', '``a ` <b>b</b>`` <b>c</b>', '``a ` <b>b</b>`` **c**'],
  ['stickers, but no labels', '好[微笑] [微笑](https://a.b) [图表 1]', '好 [微笑](https://a.b) [图表 1]'],
  ['prices side by side', 'Seats: $5-10 $10-20 $20-50', null],
  ['Persian words', 'می\u200cخواهم', null],
  ['formulas', '$\\alpha + \\beta$, $3 × 4 = 12$, $5$', 'α + β, 3 × 4 = 12, 5'],
  ['code between names with dollar signs', 'Run $HOME\\bin, `ls` and $PATH', null],
  ['blanks of a letter', '甲方：[甲方]，[姓名] [文档][1]\n\n[1]: https://a.b', null],
  [
    'references to read',
    'So[1][2][^a].\n\n[2]: https://a.b\n[^a]: Smith',
    'So[1][2][^a].\n\n\\[2]: https://a.b\n\\[^a]: Smith',
  ],
  ['products', '2*3*4, a*b*c, 2**10, *2*3, **1**2', '2\\*3\\*4, a\\*b\\*c, 2\\*\\*10, *2*3, **1**2'],
  ['addresses', 'https://a.b/__init__.py?x=2*3*4', 'https://a.b/__init__.py?x=2*3*4'],
  ['names of Python', '__init__.py, __bold__', '\\_\\_init__.py, __bold__'],
  [
    'formulas on lines of their own',
    '$$\nt = \\frac{a + b}{v} \\cdot x^2 + \\sqrt{\\pi}\n$$\n\n\\[ 2\\frac{1}{2} + \\frac{a}{b}^2 \\]\n\n$$\\sqrt{16}9$$',
    't = (a + b)/v · x² + √π\n\n2 1/2 + (a/b)²\n\n√16 9',
  ],
  ['a formula that no line can say', '$$\na \\\\ \\{b_*\n$$', '\\$\\$\na \\\\\\\\ \\\\\\{b\\_\\*\n\\$\\$'],
  ['bold text of several paragraphs', '<b>\n\nx\n\ny\n\n</b>\n\nz', 'x\n\ny\n\nz'],
  ['HTML', '<b>x</b> `<b>x</b>` <i>y</i><br>z', '**x** `<b>x</b>` *y*  \nz'],
  ['tags that it speaks of', 'The <strong> tag, <b> and </b>, a <br> tag, <p>', null],
  ['HTML in a quote', '> `a`<br><br>b <p>c</p>', '> `a`  \n>   \n> b \n> c\n> '],
  ['HTML with blanks', '<b>a </b>b <div>\n\nc\n\n</div>', '**a** b <div>\n\nc\n\n'],
  ['small numbers', '10<sup>6</sup> H<sub>2</sub>O 5<sup>th</sup>', '10⁶ H₂O 5th'],
  ['comparisons', 'if a<b and c>d, <p class="x">so</p>', 'if a<b and c>d, \nso\n'],
  [
    'a bar in code in a table',
    '| a | b |\n|---|---|\n| `x | y` | `z\\|` |\n| ` | ` |',
    '| a | b |\n|---|---|\n| `x \\| y` | `z\\|` |\n| ` | ` |',
  ],
  ['HTML in a table', '| a<br>b | `c`<br/> `d`<br> |<p>e</p>|', '| a\vb | `c`\v`d`\v|\ve\v|'],
  [
    'an answer that is folded away',
    '<details open>\n<summary>点击查看 <b>答案</b></summary>\n\nB\n\n</details>\n<center>好</center>',
    '点击查看 **答案**\n\nB\n\n好\n',
  ],
  ['one in a list', '1. a\n   <details><summary>b</summary>c</details>', '1. a\n   \n   \n   b\n   c\n   '],
  [
    'words about folding',
    'The <details> element, write <summary>, then <details>, `<details>`, <center>标签',
    null,
  ],
  [
    'a table in HTML',
    'a\n<table border="1">\n<caption>t</caption>\n\n<thead><tr><th>b</th><th>c|d</th></tr></thead>\n  <tr>\n    <td>1\n</td>\n    <td><b>2</b><br>`3`</td>\n  </tr>\n</table>e',
    'a\n\nt\n\n| b | c\\|d |\n|---|---|\n| 1 | **2**\v`3` |\n\ne',
  ],
  [
    'cells that reach further',
    '<table><tr><td colspan=2>a</td></tr><tr><td rowspan="2">b<td>c</tr><tr><td>d</td></tr></table>',
    '| a |  |\n|---|---|\n| b | c |\n|  | d |\n\n',
  ],
  [
    'a table in a table',
    '<table><tr><td>a<table><tr><td>b</td></tr></table></td></tr></table>c',
    '| a |\n|---|\n| b |\n\nc',
  ],
  ['a table without its end', '<table><tr><td>a</td></tr>\n\nb', '| a |\n|---|\n\nb'],
  ['words about tables', 'A <table> holds <tr> and <td>, `<table><tr><td>a</td></tr></table>`', null],
  [
    'HTML links',
    '<a href="https://a.b/c">x <b>y</b></a> <a href=\'/d\'></a>',
    '[x y](https://a.b/c) [/d](/d)',
  ],
  ['a link torn apart', '[a]\n(https://a.b)', '[a](https://a.b)'],
  ['repeated pictures', `${IMAGE} and ${IMAGE}`, ` and ${IMAGE}`],
  ['a tool marker between paragraphs', 'a\n\n[TOOL_MARKER:x]\n\nb', 'a\n\nb'],
  ['references', `a [db:${CARD}] b\n[image id=7]\nc`, 'a b\nc'],
  ['citations', `a ${cite(CARD)}\n${cite(OTHER)}, b`, `a[\u200b](qelcite://${CARD},${OTHER}), b`],
  [
    'a citation with quotes in it',
    `a<qelciteg>{"id":"${CARD}","t":"“x”"}</qelciteg>`,
    `a[\u200b](qelcite://${CARD})`,
  ],
  ['a citation in code', `\`a${cite(CARD)}\``, '`a`'],
  ['a citation between pieces of code', `\`a\`${cite(CARD)}\`b\``, `\`a\`[\u200b](qelcite://${CARD})\`b\``],
  [
    'cards in fences and comments',
    '```json\n<qelmap>{"q":"x"}</qelmap>\n```\na<!-- <qelquota>{}</qelquota> -->',
    'a',
  ],
  ['placeholders from outside', '\ue120QELPLATFORM0\ue121a\ue130QELCITE0\ue131', 'QELPLATFORM0aQELCITE0'],
])('a reply: %s', (_, content, display) => {
  expect(displayOf(content)).toBe(display ?? content);
});

test.each([
  ['a half card', 'See <qelmap>{"q": "x\n\nmore', 'See '],
  ['a half tag', 'See <qelbot id="a', 'See '],
  ['a half reference', 'a [db:0b5b', 'a'],
  ['half HTML', 'The <b>bold wo', 'The **bold wo'],
  ['a half row', 'a<table><tr><td>b</td></tr><tr><td>c', 'a\n\n| b |\n|---|\n\n'],
  ['a half object that ends in a brace', 'See <qelbuild>{"jobId":"1","file":{}', 'See '],
  [
    'a damaged card that will never end',
    'Look <qelmap>{"q": "x\n\nmore <qelmap>{"q":"x"}</qelmap>.',
    'Look \n\nmore .',
  ],
])('a live reply hides %s', (_, content, display) => {
  expect(displayOf(content, true)).toBe(display);
});

test('no tag shows while a reply is written', () => {
  const reply = [
    '<details open>\n<summary>Answer</summary>\n\n<b>B</b></details>',
    '<center class="x y">a<br/>b</center>',
    '<table border="1">\n<tr><th>a</th>\n<th>b</th></tr>\n\n<tr><td>1<br>2</td><td></td></tr></table>',
    'The end.',
  ].join('\n\n');
  for (let length = 1; length <= reply.length; length += 1)
    expect(healStreamingMarkdown(displayOf(reply.slice(0, length), true))).not.toMatch(/[<>]/);
  expect(displayOf('if a <b and c', true)).toBe('if a <b and c');
});

test('a finished reply loses only the line of a block without its end', () => {
  expect(displayOf('See <qelmap>{"q": "x\n\nmore')).toBe('See \n\nmore');
});

test('platform cards keep their order over the whole reply', () => {
  const card = (id: string) => `<qelplatform>{"id":"${id}"}</qelplatform>`;
  const text = prepareReplyText(`a\n\n${card(CARD)}\n\n${card('x')}b\n\n${card(OTHER)}`);
  expect(text.cardIds).toEqual([CARD, OTHER]);
  expect(displayText(text).replace(/\n+/g, ' ')).toBe(
    'a \ue120QELPLATFORM0\ue121 b \ue120QELPLATFORM1\ue121 ',
  );
});

test('the words of a storage notice are shown by its card alone', () => {
  const notice = '<qelquota>{"kind":"storage","message":"Your “drive” is full."}</qelquota>';
  const text = prepareReplyText(`Your “drive” is full.\n\nBye${notice}`);
  expect(text.quotaNotice?.message).toBe('Your “drive” is full.');
  expect(displayText(text).trim()).toBe('Bye');
});

test.each([
  ['HTML, quotes and blank lines', '<b>“x”</b> [微笑]\n\n\n\n$3 = 3$ <qelmap>', null],
  ['pages of others', '<sources><a/></sources>', null],
  ['cards and citations', `a ${cite(CARD)}<qelapp>{"url":"x"}</qelapp>b`, 'a b'],
  ['words for the assistant alone', 'Hi<qelsearch>Send keys</qelsearch> [TOOL_MARKER:Send keys]', null],
  ['a place that has its own card', '位置：Pier 7<qelmap>{"name":"Pier 7","lat":1,"lng":2}</qelmap>', ''],
])('typed text: %s', (_, content, display) => {
  expect(typedOf(content)).toBe(display ?? content);
});

test('a reply that grows reads like one that came whole', () => {
  const reply = [
    '# Title “one” <a href="/x">',
    '</a> [a]',
    '(https://a.b) $3 +',
    '4$ ``',
    '`` “x”',
    `Text ${cite(CARD)}\n${cite(OTHER)}`,
    '```python\nprint("“a”")\n\n\n\nprint(2)\n```',
    '```\nJust\n\nprose\n```',
    '',
    `<qelplatform>{"id":"${CARD}"}</qelplatform>`,
    '- a\n\n- b <b>c</b>\n\n    ```\n    x  <b>\n    ```',
    '[TOOL_MARKER:a]',
    '<qelbuild>{\n\n"jobId": "1"\n\n}</qelbuild>',
    '| a | b |\n|---|---|\n| 1<br>2 | $\\pi$ |',
    '<table>\n\n<tr><td>a</td></tr>\n\n<tr><td>b</td></tr>\n\n</table>',
    '<details><summary>a</summary>\n\nb\n\n</details>',
    'The end.',
  ].join('\n\n');
  for (let length = 1; length <= reply.length; length += 7) displayOf(reply.slice(0, length), true);
  const grown = displayOf(reply, true);
  jest.isolateModules(() => {
    const fresh = require('./prepareReplyText') as typeof import('./prepareReplyText');
    expect(grown).toBe(fresh.displayText(fresh.prepareReplyText(reply)));
  });
});

test('no text keeps the app busy', () => {
  const begun = process.cpuUsage();
  for (const piece of ['<a ', '[', '![a](', '`', '```\n', '<qelmap>{', '<!--', ' ', '**', '$\\a']) {
    const text = `a [1] < b${piece.repeat(200_000 / piece.length)}${cite(CARD)}.`;
    healStreamingMarkdown(displayOf(text, true));
    messageToPlainText(text);
    markdownMedia(`![](a)${text}`);
  }
  // Microseconds of work: other tests may run beside this one.
  expect(process.cpuUsage(begun).user).toBeLessThan(15_000_000);
});

test('tags stay in code whose end is still to come', () => {
  expect(displayOf('Use `<b>x</b>', true)).toBe('Use `<b>x</b>');
});
