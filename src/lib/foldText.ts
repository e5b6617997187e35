import { memoizeText } from './memoizeText';

/** Turns "mañana" into "manana". The length stays the same, so that matches can be highlighted. */
export const withoutAccents = (text: string): string =>
  // `normalize` doesn't take "đ" apart.
  text.replace(/[à-ɏḁ-ỿ]/g, (letter) => (letter === 'đ' ? 'd' : letter.normalize('NFD').charAt(0)));

/** Cached, because searches fold thousands of texts at each keystroke, and `normalize` is slow on phones. */
const folded = memoizeText(
  // Not `toLocaleLowerCase`: on Turkish phones it turns "LINKEDIN" into "lınkedın".
  (text) => withoutAccents(text.normalize('NFKC').trim().toLowerCase()),
  20_000,
);

/** Prepares a text for searches that ignore case, accents, full-width letters and outer spaces. */
export const foldText = (text: string | null | undefined): string => folded(text ?? '');
