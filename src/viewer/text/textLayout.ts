import { fileExt } from '@/files/fileTypes';
import { indentJson } from '@/lib/indentJson';
import { linePieces, textChunks } from '@/lib/textChunks';
import { CODE_VIEW_EXTS, MARKDOWN_RENDER_MAX_CHARS } from '../viewerLimits';

/** A long line has several rows. Only the first one has the line number. */
export type CodeRow = { line: number | null; text: string };

type TextLayout =
  | { type: 'markdown'; text: string }
  | { type: 'code'; language: string; rows: readonly CodeRow[]; lineCount: number }
  | { type: 'plain'; chunks: readonly string[] };

const normalizeLines = (fileText: string) => fileText.replace(/^\ufeff/, '').replace(/\r\n?/g, '\n');

export function textLayout(fileText: string, name: string, isMarkdown: boolean): TextLayout {
  const text = normalizeLines(fileText);
  if (isMarkdown && text.length <= MARKDOWN_RENDER_MAX_CHARS) return { type: 'markdown', text };
  const language = fileExt(name);
  const displayText = language === 'json' ? indentJson(text) : text;
  if (isMarkdown || !CODE_VIEW_EXTS.has(language)) return { type: 'plain', chunks: textChunks(displayText) };
  const lines = displayText.split('\n');
  const rows = lines.flatMap((line, index) =>
    linePieces(line).map((piece, place) => ({ line: place === 0 ? index + 1 : null, text: piece })),
  );
  return { type: 'code', language, rows, lineCount: lines.length };
}
