/*
 * Checks that half-written markdown doesn't show up while a reply grows. Single fragments with
 * their healed form come first, then the number that waits for its list item. The last test sends
 * each prefix of each gallery sample through preparing, healing and parsing in turn, which also
 * covers marks that no fragment here spells out.
 */
import { replySamples } from '../gallery/replySamples';
import { displayText, prepareReplyText } from '../markup/prepareReplyText';
import { healStreamingMarkdown, holdsBareNumber } from './healStreamingMarkdown';
import { messageParser } from './markdownParser';

// Each row has a name, the growing text and its healed form. In 'a **b*' the last star is dropped
// first, as it may be half of a closing mark, and then the open '**' is closed. A half formula on
// its own lines goes together with one line break before it, so of the two breaks after 'so:' one
// stays.
test.each([
  ['open emphasis', 'Hello **wor', 'Hello **wor**'],
  ['emphasis in emphasis', 'a ***b', 'a ***b***'],
  ['half of a closing mark', 'a **b*', 'a **b**'],
  ['a closed mark in an open one', '**a *b*', '**a *b***'],
  ['a half address', 'See [the docs](/do', 'See the docs'],
  ['a half picture', 'Look ![img](/x', 'Look '],
  ['code in bold text', '**bold `code', '**bold `code`**'],
  ['a half formula', 'for $x \\le', 'for '],
  ['a price beside a path', 'for $5 in C:\\x', 'for $5 in C:\\x'],
  ['the name of a variable', 'set $HOME to', 'set $HOME to'],
  ['a half formula on its own', 'so:\n\n$$\na \\le', 'so:\n'],
  [
    'price levels',
    "Luigi's\n$$\nClosed on Monday\n\nNobu, open all week",
    "Luigi's\n$$\nClosed on Monday\n\nNobu, open all week",
  ],
  ['a growing line below a price level', "Luigi's\n$$\nClosed on", "Luigi's\n$$\nClosed on"],
  ['brackets that open no formula', 'You may \\[Optional] rest a while', 'You may \\[Optional] rest a while'],
  ['a half formula in brackets', 'for \\(x \\le', 'for '],
  ['a half formula in brackets on its own', 'so:\n\\[\na \\le', 'so:'],
  ['the label of a coming link', 'See [the do', 'See the do'],
  ['an address with brackets', 'See [Foo](https://a.b/Foo_(bar)', 'See Foo'],
  ['a label with code', 'See [the `do', 'See the `do`'],
  ['brackets in code', 'Use `a[0', 'Use `a[0`'],
  ['a mark behind a Chinese word', '结论：**', '结论：'],
  ['a half end of bold text', 'a **b*', 'a **b**'],
  ['struck words', 'a ~~b', 'a ~~b~~'],
  ['code that has only begun', '先用`', '先用'],
  ['an item that begins with bold text', 'a\n- **', 'a'],
  ['the box of a task', 'a\n- [x', 'a'],
  ['a lone mark', 'text *', 'text '],
  ['a product', '2 * 3 = 6', '2 * 3 = 6'],
  ['a closed mark', 'a **b** c', 'a **b** c'],
  ['an empty item', 'Intro\n- ', 'Intro'],
  ['marks in a list', '- **a', '- **a**'],
  ['a beginning fence', 'Code:\n``', 'Code:'],
  ['code', '```py\nx = "**', '```py\nx = "**'],
  ['a finished line', 'a **b\n\n', 'a **b\n\n'],
  ['a lone table head', '| a | b |', ''],
  ['a table with a half second line', 'x\n| a | b |\n| --- |', 'x'],
  ['a half row', '| a | b |\n| --- | --- |\n| 1 | 2', '| a | b |\n| --- | --- |'],
  ['the first cells of a row', '| a | b |\n| --- | --- |\n| 1 |', '| a | b |\n| --- | --- |'],
  ['a row of one cell', '| a |\n| --- |\n|', '| a |\n| --- |'],
  ['a cell with a bar', 'x\n| a \\| b |\n| --- |\n| 1 |', 'x\n| a \\| b |\n| --- |\n| 1 |'],
  ['a full row', '| a | b |\n| --- | --- |\n| 1 | 2 |', '| a | b |\n| --- | --- |\n| 1 | 2 |'],
])('%s', (_, text, healed) => {
  expect(healStreamingMarkdown(text)).toBe(healed);
});

test('a number at the end waits for its item, and stays when none comes', () => {
  const text = 'x\n\n12.';
  expect(holdsBareNumber(text)).toBe(true);
  expect(healStreamingMarkdown(text)).toBe('x\n');
  // Settling spares numbers only: another lone marker, such as '- ', would still be hidden.
  expect(healStreamingMarkdown(text, { settled: true })).toBe(text);
});

/**
 * A single '*' or '$' isn't listed, because finished text may hold one, as in '2 * 3 = 6'.
 */
const MARKDOWN_SIGNS = /\*\*|\]\(|~~|`|\$\$|\\[a-z]|\[[^\]]*$/;

test.each(Object.entries(replySamples))('no raw signs flash by while a reply is written: %s', (_, text) => {
  for (let end = 1; end <= text.length; end += 1) {
    const live = displayText(prepareReplyText(text.slice(0, end), { live: true }));
    // Signs inside code don't count: inline code has its own token type, and a fenced block has no
    // children.
    const words = messageParser
      .parse(healStreamingMarkdown(live), {})
      .flatMap(({ children }) => children ?? [])
      .filter(({ type }) => type === 'text');
    // Only the last text can hold an unfinished mark. Before any text exists, the empty string
    // passes.
    expect(words.at(-1)?.content ?? '').not.toMatch(MARKDOWN_SIGNS);
  }
});
