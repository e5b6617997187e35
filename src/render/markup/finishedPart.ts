import { fences } from './codeParts';
import { tagBlocks } from './replyMarkup';

const BLANK_LINES = /\n[ \t]*\n(?:[ \t]*\n)*/g;

/**
 * How much of a growing text can be cleaned for good: all up to the last blank line that stands in no code and
 * in no block. No rule of the clean-up looks over such a line. What is indented below one may belong to a list
 * above it.
 */
export function finishedLength(text: string, isBlock: (name: string) => boolean): number {
  if (!text.includes('\n')) return 0;
  const wholes = [...fences(text), ...tagBlocks(text, isBlock, true)].sort((a, b) => a.start - b.start);
  let length = 0;
  let next = 0;
  let covered = 0;
  for (const { index, 0: gap } of text.matchAll(BLANK_LINES)) {
    const cut = index + gap.length;
    for (let whole = wholes[next]; whole && whole.start < cut; whole = wholes[++next])
      covered = Math.max(covered, whole.end);
    if (cut > covered && /[^ \t]/.test(text.charAt(cut))) length = cut;
  }
  return length;
}
