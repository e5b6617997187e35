import type { Source } from './state';

const wordsOf = (text: string) => new Set(text.toLowerCase().match(/[\p{L}\d]{3,}/gu) ?? []);

/** The sentence of a page that shares the most words with a claim, and its neighbours. */
export function quoteFrom({ page = [], date = '' }: Pick<Source, 'page' | 'date'>, claim: string) {
  const wanted = wordsOf(claim);
  const shared = page.map((sentence) => [...wordsOf(sentence)].filter((word) => wanted.has(word)).length);
  const best = shared.indexOf(Math.max(...shared));
  if (!shared[best]) return { date };
  return {
    date,
    before: page[best - 1] ? `${page[best - 1]} ` : '',
    quote: page[best],
    after: page[best + 1] ? ` ${page[best + 1]}` : '',
  };
}
