import { fileExt } from '@/files/fileTypes';
import { indentJson } from '@/lib/indentJson';
import { linePieces, textChunks } from '@/lib/textChunks';
import { CODE_VIEW_EXTS, MARKDOWN_RENDER_MAX_CHARS } from '../viewerLimits';

/** A long line has several rows. Only the first one has the line number. */
export type CodeRow = { line: number | null; text: string };

type TextLayout =
  | { as: 'markdown'; text: string }
  | { as: 'code'; language: string; rows: readonly CodeRow[]; lines: number }
  | { as: 'plain'; chunks: readonly string[] };

const withPlainLines = (written: string) => written.replace(/^\ufeff/, '').replace(/\r\n?/g, '\n');

export function textLayout(written: string, name: string, isMarkdown: boolean): TextLayout {
  const text = withPlainLines(written);
  if (isMarkdown && text.length <= MARKDOWN_RENDER_MAX_CHARS) return { as: 'markdown', text };
  const language = fileExt(name);
  const shown = language === 'json' ? indentJson(text) : text;
  if (isMarkdown || !CODE_VIEW_EXTS.has(language)) return { as: 'plain', chunks: textChunks(shown) };
  const lines = shown.split('\n');
  const rows = lines.flatMap((line, index) =>
    linePieces(line).map((piece, place) => ({ line: place === 0 ? index + 1 : null, text: piece })),
  );
  return { as: 'code', language, rows, lines: lines.length };
}
