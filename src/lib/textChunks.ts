const TEXT_CHUNK_LINES = 120;
/** In characters. Laying out longer lines freezes phones, and some files have no line breaks at all. */
const LONGEST_ROW = 2000;
const LONGEST_CHUNK = 12_000;

const splitsPair = (text: string, at: number) => /[\uD800-\uDBFF]/.test(text[at - 1] ?? '');

export function linePieces(line: string): string[] {
  if (line.length <= LONGEST_ROW) return [line];
  const pieces: string[] = [];
  for (let at = 0; at < line.length; ) {
    const end = at + LONGEST_ROW;
    const next = splitsPair(line, end) ? end - 1 : end;
    pieces.push(line.slice(at, next));
    at = next;
  }
  return pieces;
}

export function textChunks(text: string): string[] {
  const chunks: string[] = [];
  let lines: string[] = [];
  let length = 0;
  const end = () => {
    chunks.push(lines.join('\n'));
    lines = [];
    length = 0;
  };
  for (const line of text.split('\n').flatMap(linePieces)) {
    if (lines.length === TEXT_CHUNK_LINES || (lines.length > 0 && length + line.length > LONGEST_CHUNK))
      end();
    lines.push(line);
    length += line.length;
  }
  end();
  return chunks;
}
