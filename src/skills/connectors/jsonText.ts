export function jsonText(value: unknown): string {
  if (typeof value === 'string') return value;
  try {
    return JSON.stringify(value, null, 2) ?? String(value);
  } catch {
    return String(value);
  }
}

export type JsonTone = 'key' | 'string' | 'word' | 'number' | 'plain';
type JsonPiece = { tone: JsonTone; text: string };

/** Strings (with a colon: keys), the words true, false and null, and numbers. */
const TOKENS =
  /("[^"\\]*(?:\\[\s\S][^"\\]*)*")(\s*:)?|\b(true|false|null)\b|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?/g;

/** Merges neighbouring pieces of the same colour, because phones are slow to lay out many nested texts. */
export function jsonPieces(text: string): JsonPiece[] {
  const pieces: JsonPiece[] = [];
  const add = (tone: JsonTone, part: string) => {
    const last = pieces.at(-1);
    if (last?.tone === tone) last.text += part;
    else if (part) pieces.push({ tone, text: part });
  };
  let lastEnd = 0;
  for (const { index, 0: token, 1: quoted, 2: colon = '', 3: word } of text.matchAll(TOKENS)) {
    add('plain', text.slice(lastEnd, index));
    if (quoted) add(colon ? 'key' : 'string', quoted);
    else add(word ? 'word' : 'number', token);
    add('plain', colon);
    lastEnd = index + token.length;
  }
  add('plain', text.slice(lastEnd));
  return pieces;
}
