import { createScanner, type SyntaxKind } from 'jsonc-parser';

// The library declares them as a const enum, which our compiler can't read.
const OPENS: readonly SyntaxKind[] = [1, 3];
const CLOSES: readonly SyntaxKind[] = [2, 4];
const COMMA: SyntaxKind = 5;
const COLON: SyntaxKind = 6;
const END: SyntaxKind = 17;

/** In characters. Longer ones would freeze a phone for seconds. */
const LONGEST = 300_000;

function isJson(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}

/**
 * One member a line. Only the spaces change: numbers and repeated keys stay as the file has them. Built from tokens,
 * because the library's own formatting grows with the square of the text.
 */
export function indentJson(text: string): string {
  if (text.length > LONGEST || !isJson(text)) return text;
  const scanner = createScanner(text, true);
  const pieces: string[] = [];
  let depth = 0;
  let before: SyntaxKind | null = null;
  for (let kind = scanner.scan(); kind !== END; kind = scanner.scan()) {
    const closes = CLOSES.includes(kind);
    const isEmpty = closes && before !== null && OPENS.includes(before);
    if (closes) depth -= 1;
    const beginsLine = closes ? !isEmpty : before === COMMA || (before !== null && OPENS.includes(before));
    if (beginsLine) pieces.push('\n', '  '.repeat(depth));
    else if (before === COLON) pieces.push(' ');
    const start = scanner.getTokenOffset();
    pieces.push(text.slice(start, start + scanner.getTokenLength()));
    if (OPENS.includes(kind)) depth += 1;
    before = kind;
  }
  return pieces.join('');
}
