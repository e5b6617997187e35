import { fences } from './codeParts';
import { tagBlocks } from './replyMarkup';

const BLANK_LINES = /\n[ \t]*\n(?:[ \t]*\n)*/g;

type Span = { start: number; end: number };

/**
 * Where a text can be cut so that its pieces can be cleaned alone: behind blank lines that stand in no code and
 * in no block. Such a place stays one, however the text goes on.
 */
export function cutsBetweenPieces(text: string, isBlock: (name: string) => boolean): number[] {
  if (!text.includes('\n')) return [];
  const wholes: Span[] = [...fences(text), ...tagBlocks(text, isBlock, true)].sort(
    (a, b) => a.start - b.start,
  );
  const cuts: number[] = [];
  let next = 0;
  let covered = 0;
  for (const { index, 0: gap } of text.matchAll(BLANK_LINES)) {
    const cut = index + gap.length;
    for (let whole = wholes[next]; whole && whole.start < cut; whole = wholes[++next])
      covered = Math.max(covered, whole.end);
    if (cut > covered && cut < text.length) cuts.push(cut);
  }
  return cuts;
}
