/**
 * Words of Chinese, Japanese and Korean often hold Latin letters, as "小A", and some scripts have no gaps between words.
 * Common letters belong to no alphabet.
 */
const BESIDE_LATIN = [
  ...['Latin', 'Common', 'Inherited'],
  ...['Han', 'Hiragana', 'Katakana', 'Hangul', 'Bopomofo'],
  ...['Thai', 'Lao', 'Khmer', 'Myanmar'],
];
/** Letters of alphabets that no Latin word mixes in. */
export const OF_OTHERS = new RegExp(
  `[^\\P{L}${BESIDE_LATIN.map((script) => `\\p{Script=${script}}`).join('')}]`,
  'gu',
);

/**
 * Whether a Latin word has letters of another alphabet, as the Armenian "L" in "Լisa": it is hardly written for anything
 * but its looks. "Iван" is a slip of the keyboard.
 */
export const mixesAlphabets = (text: string): boolean =>
  (text.normalize('NFKC').match(/[\p{L}\p{M}\p{N}]+/gu) ?? []).some((word) => {
    const others = word.match(OF_OTHERS)?.length ?? 0;
    return others > 0 && (word.match(/\p{Script=Latin}/gu)?.length ?? 0) > others;
  });
