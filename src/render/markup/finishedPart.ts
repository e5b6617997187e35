import { fences } from './codeParts';
import { tagBlocks } from './replyMarkup';

const BLANK_LINES = /\n[ \t]*\n(?:[ \t]*\n)*/g;

/**
 * Length of the part of a growing text that can be cleaned once and for all. It ends with a blank line
 * outside of code and tags, because no cleaning rule reaches across such a line. An indented line after it
 * may still belong to a list above, so the text isn't cut there.
 */
export function finishedLength(text: string, isBlock: (name: string) => boolean): number {
  if (!text.includes('\n')) return 0;
  const indivisible = [...fences(text), ...tagBlocks(text, isBlock, { live: true })].sort(
    (a, b) => a.start - b.start,
  );
  let length = 0;
  let nextBlock = 0;
  let blockEnd = 0;
  for (const { index, 0: gap } of text.matchAll(BLANK_LINES)) {
    const cut = index + gap.length;
    // Both lists are sorted, so each block is looked at only once.
    for (let block = indivisible[nextBlock]; block && block.start < cut; block = indivisible[++nextBlock])
      blockEnd = Math.max(blockEnd, block.end);
    if (cut > blockEnd && /[^ \t]/.test(text.charAt(cut))) length = cut;
  }
  return length;
}
