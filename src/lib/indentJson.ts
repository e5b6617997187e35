import { createScanner } from 'jsonc-parser';
import { CLOSES, COLON, COMMA, END, OPENS } from './jsonTokens';

/** In characters. Longer ones would freeze a phone for seconds. */
const LONGEST = 300_000;
/** Further in, a thousand brackets would make a million blanks. */
const DEEPEST = 40;
/** Small strings that wait to be joined. All of a long text at once would keep the memory's cleaner busy. */
const MOST_PIECES = 500;

function isJson(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}

/** One member a line; texts that are no JSON, or very long, stay as they are. */
export const indentJson = (text: string): string =>
  text.length > LONGEST || !isJson(text) ? text : indentedJson(text);

/**
 * Only the spaces change: numbers and repeated keys stay as they were written. Built from tokens, because the library's
 * own formatting grows with the square of the text. Ends soon after `upTo` characters.
 */
export function indentedJson(json: string, upTo = Number.POSITIVE_INFINITY): string {
  const scanner = createScanner(json, true);
  let text = '';
  let pieces: string[] = [];
  let length = 0;
  const add = (piece: string) => {
    pieces.push(piece);
    length += piece.length;
    if (pieces.length < MOST_PIECES) return;
    text += pieces.join('');
    pieces = [];
  };
  let depth = 0;
  let before: number | null = null;
  for (let kind: number = scanner.scan(); kind !== END && length <= upTo; kind = scanner.scan()) {
    const closes = CLOSES.includes(kind);
    const isEmpty = closes && before !== null && OPENS.includes(before);
    if (closes) depth -= 1;
    const beginsLine = closes ? !isEmpty : before === COMMA || (before !== null && OPENS.includes(before));
    if (beginsLine) add(`\n${'  '.repeat(Math.min(depth, DEEPEST))}`);
    else if (before === COLON) add(' ');
    const start = scanner.getTokenOffset();
    add(json.slice(start, start + scanner.getTokenLength()));
    if (OPENS.includes(kind)) depth += 1;
    before = kind;
  }
  return text + pieces.join('');
}
