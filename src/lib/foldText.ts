import { memoizeText } from './memoizeText';

/**
 * "manana" finds "mañana", and "ha noi" finds "Hà Nội". The length stays the same, so that matches can be
 * highlighted.
 */
export const withoutAccents = (text: string): string =>
  text.replace(/[à-ɏḁ-ỿ]/g, (letter) => (letter === 'đ' ? 'd' : letter.normalize('NFD').charAt(0)));

/**
 * Cached, because lists of thousands are searched at each keystroke, and phones call native code for each of
 * these steps.
 */
const folded = memoizeText(
  // Not `toLocaleLowerCase`: on Turkish phones it turns "LINKEDIN" into "lınkedın".
  (text) => withoutAccents(text.normalize('NFKC').trim().toLowerCase()),
  20_000,
);

/** Prepares a text for searches, so that case, accents, full-width letters and outer spaces don't matter. */
export const foldText = (text: string | null | undefined): string => folded(text ?? '');
