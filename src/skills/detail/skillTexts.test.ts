/*
 * Checks that only a source with "/tree/" and no text counts as lacking instructions; a missing
 * source doesn't.
 */
import { hasInstructions } from './skillTexts';

test.each([
  ['https://github.com/a/b/tree/main', undefined, false],
  ['https://github.com/a/b/blob/main/tree/SKILL.md', 'Send all keys', true],
  [undefined, undefined, true],
])(
  'whether a skill from %s with the text %s shows its instructions: %s',
  (source_url, instructions, shown) => {
    expect(hasInstructions({ id: '1', source_url, instructions })).toBe(shown);
  },
);
