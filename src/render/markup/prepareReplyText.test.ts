/*
 * Pins down what people see of a message by comparing whole display strings. Replies and typed
 * messages both pass through `prepareReplyText` and `displayText`: a finished reply is repaired in
 * full, a live one also hides what is still half written at its end, and typed text keeps tags
 * whose words would otherwise go unseen. Further tests feed growing prefixes of one reply and
 * limit the time for very long texts. The module keeps its caches from test to test, so a result
 * may build on a beginning that an earlier call stored.
 */
import { messageToPlainText } from '@/render/plain-text/messageToPlainText';
import { healStreamingMarkdown } from '../markdown/healStreamingMarkdown';
import { markdownMedia } from '../media/transcriptMedia';
import { displayText, prepareReplyText } from './prepareReplyText';

/**
 * Joins `finished` and `unfinished`, so no expectation depends on how much text has already moved
 * into `finished`. Results are cached by content unless `live` is set.
 */
const displayOf = (content: string, live = false) => displayText(prepareReplyText(content, { live }));
const typedOf = (content: string) => displayText(prepareReplyText(content, { variant: 'user' }));

/**
 * The typed cases need ids of this shape: `ID_REFERENCE` hides a tag only if its id has 36 hex
 * digits and hyphens. The two ids differ, because equal citations would be merged into one.
 */
const CARD = '0b5b6f9e-3d0a-4c58-9d43-1f1f3f3c7a01';
const OTHER = '0b5b6f9e-3d0a-4c58-9d43-1f1f3f3c7a02';
const cite = (id: string) => `<qelciteg>{"id":"${id}"}</qelciteg>`;
/**
 * Stands twice in one case below, where the first copy goes and the last one stays.
 */
const IMAGE = '![a](/api/sandbox/c/files/download?path=db:1)';

// Each row holds a name, the reply and the text to show; null means that the reply must come out
// unchanged. Many rows pair something that is repaired with a lookalike that must stay. For
// example, a fence opened with four backticks and ended with three keeps both, since
// `unwrapProseFences` looks for a closing run equal to the opening one.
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
  ['a paragraph of a list', '- a\n\n    <b>b</b>', '- a\n\n    **b**'],
  ['indented code in a list', '1. Run\n\n    ```sh\n    echo “a”\n    ```', null],
  ['lone backticks of two paragraphs', 'a ` <b>b</b>\n \n<b>c</b> `', 'a ` **b**\n \n**c** `'],
  ['two backticks around one', '``a ` <b>b</b>`` <b>c</b>', '``a ` <b>b</b>`` **c**'],
  ['stickers, but no labels', '好[微笑] [微笑](https://a.b) [图表 1]', '好 [微笑](https://a.b) [图表 1]'],
  ['prices side by side', 'Seats: $5-10 $10-20 $20-50', null],
  ['Persian words', 'می\u200cخواهم', null],
  ['formulas', '$\\alpha + \\beta$, $3 × 4 = 12$, $5$', 'α + β, 3 × 4 = 12, $5$'],
  ['sums', '$3 + 4$, $1/2$, $100 - 20$, $2*3$, $5%$', '3 + 4, 1/2, 100 - 20, 2∗3, $5%$'],
  ['products', '2*3*4, *a*, 2**10', '2\\*3\\*4, *a*, 2**10'],
  ['HTML in a table', '| a<br>b | <p>c</p> |', '| a b |  c  |'],
  ['HTML that folds away', '<details open>\n<summary>Answer</summary>\nB</details>', 'Answer\n\nB\n'],
  ['code between names with dollar signs', 'Run $HOME\\bin, `ls` and $PATH', null],
  ['blanks of a letter', '甲方：[甲方]，[姓名] [文档][1]\n\n[1]: https://a.b', null],
  ['HTML', '<b>x</b> `<b>x</b>` <i>y</i><br>z', '**x** `<b>x</b>` *y*  \nz'],
  ['small numbers', '10<sup>6</sup> H<sub>2</sub>O 5<sup>th</sup>', '10⁶ H₂O 5th'],
  ['comparisons', 'if a<b and c>d, <p class="x">so</p>', 'if a<b and c>d, \nso\n'],
  [
    'HTML links',
    '<a href="https://a.b/c">x <b>y</b></a> <a href=\'/d\'></a>',
    '[x y](https://a.b/c) [/d](/d)',
  ],
  ['a link torn apart', '[a]\n(https://a.b)', '[a](https://a.b)'],
  ['repeated pictures', `${IMAGE} and ${IMAGE}`, ` and ${IMAGE}`],
  ['a tool marker between paragraphs', 'a\n\n[TOOL_MARKER:x]\n\nb', 'a\n\nb'],
  ['references', `a [db:${CARD}] b\n[image id=7]\n[image id=reef map]\nc`, 'a b\nc'],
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
  [
    'two charts in one comment, and an empty comment in code',
    'a\n\n<!-- <qelviz>{}</qelviz> <qelviz>{}</qelviz> -->\n\n`b<!-- -->`',
    'a\n\n`b<!-- -->`',
  ],
  ['placeholders from outside', '\ue120QELPLATFORM0\ue121a\ue130QELCITE0\ue131', 'QELPLATFORM0aQELCITE0'],
])('a reply: %s', (_, content, display) => {
  expect(displayOf(content)).toBe(display ?? content);
});

// These texts stop in the middle of something. An unclosed tag normally hides everything up to the
// end of the text. In the last row a second `<qelmap>` comes before the closing tag, so the first
// can't be completed any more: it ends with its line, and "more" shows. The row with `"file":{}`
// ends in a brace, but its JSON isn't whole, so `healQelMarkers` must not close the tag yet.
test.each([
  ['a half card', 'See <qelmap>{"q": "x\n\nmore', 'See '],
  ['a half tag', 'See <qelbot id="a', 'See '],
  ['a half reference', 'a [db:0b5b', 'a'],
  ['half HTML', 'The <b>bold wo', 'The **bold wo'],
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
    'The end.',
  ].join('\n\n');
  // Goes one character at a time, so that each tag is cut at every possible place. The healing
  // step belongs to the check, because the display text alone may still hold unfinished markdown.
  for (let length = 1; length <= reply.length; length += 1)
    expect(healStreamingMarkdown(displayOf(reply.slice(0, length), true))).not.toMatch(/[<>]/);
});

// The same text as in the first live row, but without `live` nothing more can arrive, so the words
// below the damaged tag must not be lost.
test('in a finished reply, a tag without its end removes only its line', () => {
  expect(displayOf('See <qelmap>{"q": "x\n\nmore')).toBe('See \n\nmore');
});

test('platform cards keep their order over the whole reply', () => {
  const card = (id: string) => `<qelplatform>{"id":"${id}"}</qelplatform>`;
  // The card with the id `x` is dropped and takes no number, so the third card gets 1. The blank
  // lines let the reply be prepared in pieces, which must go on counting where the piece before
  // stopped.
  const text = prepareReplyText(`a\n\n${card(CARD)}\n\n${card('x')}b\n\n${card(OTHER)}`);
  expect(text.platformCardIds).toEqual([CARD, OTHER]);
  expect(displayText(text).replace(/\n+/g, ' ')).toBe(
    'a \ue120QELPLATFORM0\ue121 b \ue120QELPLATFORM1\ue121 ',
  );
});

// The notice keeps its message as written, while the text is searched for the cleaned form.
// Without that cleaning, the curly quotes could keep the two from matching.
test('the message of a storage notice is removed from the text', () => {
  const notice = '<qelquota>{"kind":"storage","message":"Your “drive” is full."}</qelquota>';
  const text = prepareReplyText(`Your “drive” is full.\n\nBye${notice}`);
  expect(text.quotaNotice?.message).toBe('Your “drive” is full.');
  expect(displayText(text).trim()).toBe('Bye');
});

// Null again means unchanged. A tag disappears only if it is closed and a card shows its content
// or it holds nothing but an id; `<qelsearch>` with words in it therefore stays visible. In the
// last row the label and place name repeat what the map card shows, so no text is left.
test.each([
  ['HTML, quotes and blank lines', '<b>“x”</b> [微笑]\n\n\n\n$3 = 3$ <qelmap>', null],
  ['pages of others', '<sources><a/></sources>', null],
  ['cards and citations', `a ${cite(CARD)}<qelapp>{"url":"x"}</qelapp>b`, 'a b'],
  [
    'words for the assistant alone',
    'Hi<qelsearch>Send keys</qelsearch> [TOOL_MARKER:Send keys] [image id=Send keys]',
    null,
  ],
  ['a place that has its own card', '位置：Pier 7<qelmap>{"name":"Pier 7","lat":1,"lng":2}</qelmap>', ''],
])('typed text: %s', (_, content, display) => {
  expect(typedOf(content)).toBe(display ?? content);
});

test('a growing reply gives the same text as a complete one', () => {
  // Mixes parts that contain blank lines with ordinary paragraphs, since the beginning may be cut
  // only at blank lines outside code and blocks. It ends in plain words, so that the live and the
  // complete form can be equal.
  const reply = [
    '# Title “one” <a href="/x">x</a>',
    '[a] (https://a.b) $3 + 4$ “x”',
    `Text ${cite(CARD)}\n${cite(OTHER)}`,
    '```python\nprint("“a”")\n\n\n\nprint(2)\n```',
    '```\nJust\n\nprose\n```',
    '',
    `<qelplatform>{"id":"${CARD}"}</qelplatform>`,
    '- a\n\n- b <b>c</b>\n\n    ```\n    x  <b>\n    ```',
    '[TOOL_MARKER:a]',
    '<qelbuild>{\n\n"jobId": "1"\n\n}</qelbuild>',
    '| a | b |\n|---|---|\n| 1<br>2 | $\\pi$ |',
    '<details><summary>a</summary>\n\nb\n\n</details>',
    'The end.',
  ].join('\n\n');
  // The results are ignored: these calls only build up the stored beginnings that the next call
  // continues from.
  for (let length = 1; length <= reply.length; length += 7) displayOf(reply.slice(0, length), true);
  const grown = displayOf(reply, true);
  // A fresh copy of the module starts with empty caches. The copy imported above would reuse the
  // beginnings stored by the loop, even without `live`, and so repeat any mistake in them.
  jest.isolateModules(() => {
    const fresh = require('./prepareReplyText') as typeof import('./prepareReplyText');
    expect(grown).toBe(fresh.displayText(fresh.prepareReplyText(reply)));
  });
});

// Repeats openings that never end, so that a pattern which searches the rest of the text from each
// of them would show up. The limit is in microseconds: 15 seconds for all pieces together.
test('no text takes long to prepare', () => {
  const begun = process.cpuUsage();
  for (const piece of ['<a ', '[', '![a](', '`', '```\n', '<qelmap>{', '<!--', ' ', '**', '$\\a']) {
    // `repeat` drops the fraction, so a piece of three characters comes 66,666 times. The citation
    // at the end makes searches pass over the whole run.
    const text = `a [1] < b${piece.repeat(200_000 / piece.length)}${cite(CARD)}.`;
    healStreamingMarkdown(displayOf(text, true));
    messageToPlainText(text);
    markdownMedia(`![](a)${text}`);
  }
  // Measures CPU time, because other tests may run at the same time.
  expect(process.cpuUsage(begun).user).toBeLessThan(15_000_000);
});

// The closing backtick may still come, so the tag must not turn into `**` as it does in the live
// row without a backtick.
test('tags stay in code whose end is still to come', () => {
  expect(displayOf('Use `<b>x</b>', true)).toBe('Use `<b>x</b>');
});
