import { lookOf } from './lookAlikes';
import { OF_OTHERS } from './mixesAlphabets';

const IS_PLAIN = /^[\0-\x7f]*$/;
const BETWEEN_CHUNKS = /([\s<>"'“”(),;:/，；：（）]+)/;
const BETWEEN_WORDS = /([^\p{L}\p{M}\p{N}]+)/u;
const LETTERS = /.\p{M}*/gsu;
/** Bold and slanted ones, made for formulas. */
const STYLED = /^[\u{1d400}-\u{1d7ff}]/u;

function passes(letter: string): boolean {
  const [sign = ''] = STYLED.test(letter) ? letter.normalize('NFKC') : letter;
  return letter > '\x7f' && /^\p{L}/u.test(letter) && /^[a-z]$/.test(lookOf(sign));
}

/** "Привет" is none, nor is "Iван", a slip of the keyboard. */
function isLatin(word: string): boolean {
  const others = (word.match(OF_OTHERS) ?? []).filter((letter) => !passes(letter));
  return (word.match(/[a-z]/gi)?.length ?? 0) > others.length;
}

/** An address is one word, whatever stands between its letters. */
const isAddress = (chunk: string) => chunk.includes('@');

/** A text in parts: each second one passes for plain letters in a Latin word, as the Cyrillic "е" in "bеn". */
export function byLookAlikes(text: string): string[] {
  if (IS_PLAIN.test(text)) return [text];
  const parts = [''];
  const add = (piece: string, isForeign: boolean) => {
    if ((parts.length % 2 === 0) !== isForeign) parts.push('');
    parts[parts.length - 1] += piece;
  };
  for (const chunk of text.split(BETWEEN_CHUNKS)) {
    for (const word of isAddress(chunk) ? [chunk] : chunk.split(BETWEEN_WORDS)) {
      if (IS_PLAIN.test(word) || !isLatin(word)) add(word, false);
      // Turkish words have an "ı", and addresses none.
      else
        for (const letter of word.match(LETTERS) ?? [])
          add(letter, passes(letter) && (letter !== 'ı' || isAddress(chunk)));
    }
  }
  return parts;
}
