// Lengths are in characters.
const TEXT_CHUNK_LINES = 120;
/** Laying out longer lines freezes phones, and some files have no line breaks at all. */
const MAX_ROW_LENGTH = 2000;
const MAX_CHUNK_LENGTH = 12_000;

const splitsPair = (text: string, at: number) => /[\uD800-\uDBFF]/.test(text[at - 1] ?? '');

/** Splits a line that is too long for one row. */
export function linePieces(line: string): string[] {
  if (line.length <= MAX_ROW_LENGTH) return [line];
  const pieces: string[] = [];
  for (let at = 0; at < line.length; ) {
    const end = at + MAX_ROW_LENGTH;
    const next = splitsPair(line, end) ? end - 1 : end;
    pieces.push(line.slice(at, next));
    at = next;
  }
  return pieces;
}

/** Splits a long text into parts of several lines, which a list draws only when they scroll into view. */
export function textChunks(text: string): string[] {
  const chunks: string[] = [];
  let lines: string[] = [];
  let length = 0;
  const finishChunk = () => {
    chunks.push(lines.join('\n'));
    lines = [];
    length = 0;
  };
  for (const line of text.split('\n').flatMap(linePieces)) {
    if (lines.length === TEXT_CHUNK_LINES || (lines.length > 0 && length + line.length > MAX_CHUNK_LENGTH))
      finishChunk();
    lines.push(line);
    length += line.length;
  }
  finishChunk();
  return chunks;
}
