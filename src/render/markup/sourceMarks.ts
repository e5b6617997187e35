import { tagBlocks } from './replyMarkup';

const SOURCE_MARK = /\[ *\d+(?: *[,，] *\d+)* *\]/g;
const numbersOf = (mark: string) => mark.match(/\d+/g) ?? [];

/**
 * Removes references like "[1]" to the reply's own list of sources, which isn't shown. Other numbers in
 * brackets stay.
 */
export function sourceMarkRemover(reply: string): (words: string) => string {
  const lists = reply.includes('<sources>') ? tagBlocks(reply, (name) => name === 'sources') : [];
  const listedNumbers = new Set(
    lists.flatMap(({ body }) => (body?.match(SOURCE_MARK) ?? []).flatMap(numbersOf)),
  );
  if (!listedNumbers.size) return (words) => words;
  return (words) =>
    words.replace(SOURCE_MARK, (mark) =>
      numbersOf(mark).every((number) => listedNumbers.has(number)) ? '' : mark,
    );
}
