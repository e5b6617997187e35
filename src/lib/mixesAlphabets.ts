import { memoizeText } from './memoizeText';

/** Words of Chinese, Japanese and Korean often hold Latin letters, as "小A". Common letters belong to no alphabet. */
const BESIDE_LATIN = ['Latin', 'Han', 'Hiragana', 'Katakana', 'Hangul', 'Bopomofo', 'Common', 'Inherited'];
const OF_OTHERS = new RegExp(
  `[^\\P{L}${BESIDE_LATIN.map((script) => `\\p{Script=${script}}`).join('')}]`,
  'u',
);

/**
 * Whether a word has Latin letters among those of another alphabet, as the Armenian "L" in "Լisa": it is hardly
 * written for anything but its looks.
 */
export const mixesAlphabets = memoizeText(
  (text: string): boolean =>
    OF_OTHERS.test(text) &&
    (text.normalize('NFKC').match(/[\p{L}\p{M}\p{N}]+/gu) ?? []).some(
      (word) => /\p{Script=Latin}/u.test(word) && OF_OTHERS.test(word),
    ),
);
