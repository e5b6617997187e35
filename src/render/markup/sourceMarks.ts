import { tagBlocks } from './replyMarkup';

const MARK = /\[ *\d+(?: *[,，] *\d+)* *\]/g;
const numbersOf = (mark: string) => mark.match(/\d+/g) ?? [];

/**
 * Removes references like "[1]" to the reply's own list of sources, which isn't shown. Other numbers in
 * brackets stay.
 */
export function withoutSourceMarks(reply: string): (words: string) => string {
  const lists = reply.includes('<sources>') ? tagBlocks(reply, (name) => name === 'sources') : [];
  const own = new Set(lists.flatMap(({ body }) => (body?.match(MARK) ?? []).flatMap(numbersOf)));
  if (!own.size) return (words) => words;
  return (words) =>
    words.replace(MARK, (mark) => (numbersOf(mark).every((number) => own.has(number)) ? '' : mark));
}
