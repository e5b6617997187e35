import { fileExt } from '@/files/fileTypes';
import { indentJson } from '@/lib/indentJson';
import { CODE_VIEW_EXTS, MARKDOWN_RENDER_MAX_CHARS } from '../viewerLimits';

/** Lines in one row of plain text. */
export const TEXT_CHUNK_LINES = 120;
/** One text of more characters takes long to lay out: files without line breaks would freeze the app. */
const LONGEST_ROW = 2000;
const LONGEST_CHUNK = 12_000;

/** A piece of a line. Only the first one has the number of the line. */
export type CodeRow = { line: number | null; text: string };

export type TextLayout =
  | { as: 'markdown' }
  | { as: 'code'; language: string; rows: readonly CodeRow[]; lines: number }
  | { as: 'plain'; chunks: readonly string[] };

const splitsPair = (text: string, at: number) => /[\uD800-\uDBFF]/.test(text[at - 1] ?? '');

function piecesOf(line: string): string[] {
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

function chunksOf(text: string): string[] {
  const chunks: string[] = [];
  let lines: string[] = [];
  let length = 0;
  const end = () => {
    chunks.push(lines.join('\n'));
    lines = [];
    length = 0;
  };
  for (const line of text.split('\n').flatMap(piecesOf)) {
    if (lines.length === TEXT_CHUNK_LINES || (lines.length > 0 && length + line.length > LONGEST_CHUNK))
      end();
    lines.push(line);
    length += line.length;
  }
  end();
  return chunks;
}

/** How a text is shown, and in which pieces. */
export function textLayout(text: string, name: string, isMarkdown: boolean): TextLayout {
  if (isMarkdown && text.length <= MARKDOWN_RENDER_MAX_CHARS) return { as: 'markdown' };
  const language = fileExt(name);
  const shown = (language === 'json' ? indentJson(text) : text).replaceAll('\r\n', '\n');
  if (isMarkdown || !CODE_VIEW_EXTS.has(language)) return { as: 'plain', chunks: chunksOf(shown) };
  const lines = shown.split('\n');
  const rows = lines.flatMap((line, index) =>
    piecesOf(line).map((piece, place) => ({ line: place === 0 ? index + 1 : null, text: piece })),
  );
  return { as: 'code', language, rows, lines: lines.length };
}
