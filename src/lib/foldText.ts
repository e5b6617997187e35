import { memoizeText } from './memoizeText';

/** "manana" finds "mañana", and "ha noi" "Hà Nội". Every letter keeps its place. */
export const withoutAccents = (text: string): string =>
  text.replace(/[à-ɏḁ-ỿ]/g, (letter) => (letter === 'đ' ? 'd' : letter.normalize('NFD').charAt(0)));

/** Lists of thousands are searched again at every letter, and phones ask their system for each of these steps. */
const folded = memoizeText(
  // Not by the device's language: Turkish ones make "lınkedın" of "LINKEDIN".
  (text) => withoutAccents(text.normalize('NFKC').trim().toLowerCase()),
  20_000,
);

/** For searches: full-width letters, capitals, accents and outer spaces make no difference. */
export const foldText = (text: string | null | undefined): string => folded(text ?? '');
