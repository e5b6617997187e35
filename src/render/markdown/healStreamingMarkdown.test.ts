import { healStreamingMarkdown, holdsBareNumber } from './healStreamingMarkdown';

test.each([
  ['open emphasis', 'Hello **wor', 'Hello **wor**'],
  ['emphasis in emphasis', 'a ***b', 'a ***b***'],
  ['half of a closing mark', 'a **b*', 'a **b**'],
  ['a closed mark in an open one', '**a *b*', '**a *b***'],
  ['a half address', 'See [the docs](/do', 'See the docs'],
  ['a half picture', 'Look ![img](/x', 'Look '],
  ['code in bold text', '**bold `code', '**bold `code`**'],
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
  ['a full row', '| a | b |\n| --- | --- |\n| 1 | 2 |', '| a | b |\n| --- | --- |\n| 1 | 2 |'],
])('%s', (_, text, healed) => {
  expect(healStreamingMarkdown(text)).toBe(healed);
});

test('a number at the end waits for its item, and stays when none comes', () => {
  const text = 'x\n\n12.';
  expect(holdsBareNumber(text)).toBe(true);
  expect(healStreamingMarkdown(text)).toBe('x\n');
  expect(healStreamingMarkdown(text, { settled: true })).toBe(text);
});
