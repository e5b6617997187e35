import { asItLooks } from './lookAlikes';
import { OF_OTHERS } from './mixesAlphabets';

const IS_PLAIN = /^[\0-\x7f]*$/;
const BETWEEN_CHUNKS = /([\s<>"'“”(),;:/，；：（）]+)/;
const BETWEEN_WORDS = /([^\p{L}\p{M}\p{N}]+)/u;
const LETTERS = /.\p{M}*/gsu;
/** Also numerals, as "ⅽ". */
const IS_FOREIGN = /^(?![\0-\x7f])[\p{L}\p{Nl}]/u;
/** Words have these, too, as "Işık", "İzmir", "Nº" and "xⁿ". */
const OF_WORDS = /^[ıİªº\p{Lm}]/u;

/** The plain letters for which one is taken: two for "ﬁ", and none for "é". */
const plainOf = (letter: string): string =>
  (IS_FOREIGN.test(letter) && /^([a-z]+)\p{M}*$/u.exec(asItLooks(letter))?.[1]) || '';

/** "Привет" is none, nor is "Iван", a slip of the keyboard. */
function isLatin(word: string): boolean {
  const others = (word.match(OF_OTHERS) ?? []).filter((letter) => plainOf(letter) === '');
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
      else
        for (const letter of word.match(LETTERS) ?? []) {
          const plain = plainOf(letter);
          add(letter, isAddress(chunk) ? plain !== '' : plain.length === 1 && !OF_WORDS.test(letter));
        }
    }
  }
  return parts;
}
