import { applyLanguage } from '@/i18n/translation';
import { markSearchHit } from '@/render/search-text/searchHits';
import { centerSearchSnippet, searchMarkPieces, searchTermRanges } from '@/render/search-text/searchSnippets';
import { cleanSearchText } from './searchText';

test.each([
  ['zh-CN', '演示 [演示文稿] [小应用] [小应用] [文件] a.pdf [日程] Dentist [助手] [地图] 后'],
  ['en', '演示 [Slides] [App] [App] [File] a.pdf [Event] Dentist [Assistant] [Map] 后'],
] as const)('a message as one line in %s', (language, line) => {
  applyLanguage(language);
  const message = [
    '# **演示**',
    '- <qeldeck>{}</qeldeck>',
    '<qelbuild>{"jobId":"1"}</qelbuild> <qelapp>{"url":"x"}</qelapp>',
    '<qelbuild>{"resourceType":"file","file":{"name":"a.pdf"}}</qelbuild>',
    '<qelcalendar>{"event":{"id":1,"title":"Dentist"}}</qelcalendar> <qelbot id="a"></qelbot><!-- [图表 1] -->![p](q)',
    '<qelmap>{"q": broken',
    '[后](https://a.b)',
  ].join('\n');
  expect(cleanSearchText(message)).toBe(line);
});

test.each([
  ['aaaa', ['aa'], [[0, 4]]],
  ['abc', ['ab', 'b'], [[0, 2]]],
  [
    'Đi Hà Nội, mañana',
    ['ha noi', 'MANANA'],
    [
      [3, 9],
      [11, 17],
    ],
  ],
  ['Đa\u0300 Nẵng'.normalize('NFD'), ['da nang'], [[0, 10]]],
  ['a.b (c', ['.b ('], [[1, 5]]],
  [
    'İx İX',
    ['x'],
    [
      [1, 2],
      [4, 5],
    ],
  ],
])('terms in %s', (text, terms, ranges) => {
  expect(searchTermRanges(text, terms)).toEqual(ranges);
});

test('ranges of the service count only for the words searched for', () => {
  const hits = (ranges: number[][]) =>
    searchMarkPieces('one two', { ranges, terms: ['two'] }).filter((piece) => piece.hit);
  expect(hits([[0, 3]])).toEqual([{ text: 'two', hit: true }]);
  expect(
    searchMarkPieces('one [地图]', {
      ranges: [
        [0, 3],
        [2, 9],
      ],
    }),
  ).toEqual([
    { text: 'one', hit: true },
    { text: ' [Map]', hit: false },
  ]);
});

test.each([
  ['a near hit', `${'x'.repeat(34)}hit`, `${'x'.repeat(34)}hit`],
  ['a far hit', `${'x'.repeat(35)}hit`, `…${'x'.repeat(30)}hit`],
  ['a far hit in Chinese', `${'字'.repeat(18)}hit`, `…${'字'.repeat(15)}hit`],
  ['a far hit behind words', `${'x'.repeat(10)} ${'y'.repeat(24)}hit`, `…${'y'.repeat(24)}hit`],
])('a snippet with %s', (_, text, snippet) => {
  expect(centerSearchSnippet(text, ['hit'])).toBe(snippet);
});

test.each([
  ['**foo** bar', 'foo', '**==foo==** bar'],
  ['**foo** bar', 'foo bar', '**==foo==** ==bar=='],
  ['it’s', "It's", '==it’s=='],
  ['a &amp; b, A & b', 'a & b', '==a &amp; b==, A & b'],
  ['`foo` [x](foo) ^foo^ <foo>', 'foo', null],
  ['😀 Größe', '“größe”', '😀 ==Größe=='],
  ['ở **Đa\u0300** Nẵng', 'đà nẵng', 'ở **==Đa\u0300==** ==Nẵng=='],
  ['哈哈哈 ha', '哈', '==哈哈哈== ha'],
  [
    'Log in&#58;&#47;&#47;\u200bmy&#45;\u2060bank',
    '//my-bank',
    'Log in&#58;&#47;&#47;\u200b==my&#45;\u2060bank==',
  ],
  ['a', '?!', null],
])('marks in %s for %s', (text, query, marked) => {
  expect(markSearchHit(text, query)).toBe(marked);
});
