import type { Token } from 'markdown-it';
import { newParser } from '@/render/markdown/markdownParser';
import { plainTextOf } from '@/render/markdown/markdownTree';

/** Deeper in lists and quotes, a phone has no room for words. */
const maxNesting = 12;

/** What markdown leaves out is read as text: comments, references, titles, and the words of pictures. */
export const skillParser = newParser()
  .set({ maxNesting })
  .disable(['autolink', 'entity', 'image', 'lheading', 'reference']);
skillParser.normalizeLinkText = (address) => address;

const LINK = /\[([^[\]]+)\]\((https?:[^\s()]+|[^\s():]+)(?=[\s)])/y;

// "[the list]" becomes a link, and "(checklist.md)" is read on behind it.
skillParser.inline.ruler.at('link', (state, silent) => {
  LINK.lastIndex = state.pos;
  const [, words, address = ''] = LINK.exec(state.src) ?? [];
  if (!words) return false;
  const { posMax } = state;
  state.pos += 1;
  state.posMax = state.pos + words.length;
  if (!silent) {
    state.push('link_open', 'a', 1).attrs = [['href', address]];
    state.linkLevel += 1;
    skillParser.inline.tokenize(state);
    state.linkLevel -= 1;
    state.push('link_close', 'a', -1);
    state.pending = ' ';
  }
  state.pos = state.posMax + 1;
  state.posMax = posMax;
  return true;
});

skillParser.core.ruler.push('languages', ({ tokens }) => {
  for (const token of tokens)
    if (token.type === 'fence' && token.info) token.content = `${token.info}\n${token.content}`;
});

/** Letters also in circles and boxes, which are signs, and what numbers and addresses are made of. */
const wordsOf = (text: string) => text.replace(/[^\p{L}\p{N}\p{So}]/gu, '');

/** With the numbers of lists, which are drawn anew. */
const drawnTextOf = (tokens: readonly Token[]): string =>
  tokens.map((token) => (token.type === 'list_item_open' ? token.info : plainTextOf([token]))).join('');

/** The assistant reads every word of a skill. People would miss cells without a column, and what lies too deep. */
export const isDrawnWhole = (text: string) =>
  wordsOf(drawnTextOf(skillParser.parse(text, {}))) === wordsOf(text);
