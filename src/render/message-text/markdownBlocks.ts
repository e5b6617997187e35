import { memoize } from '@/lib/memoize';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import { type ChipLookup, selectionMarkdown } from './selectionMarkdown';

/** Neighbouring elements that fit into one native text are one block; any other element is a block of its own. */
type MarkdownBlock = { key: string; markdown: string } | { key: string; element: MarkdownElement };

/**
 * A native text is parsed and laid out as a whole when it grows, so a long reply is split into several. A
 * selection can't go beyond one of them, but most replies are shorter than this.
 */
const LONG_TEXT = 6000;

type MarkdownWriter = (element: MarkdownElement) => string | null;

/** Caches the markdown of each element. Elements of a growing text stay the same objects until they change. */
export const markdownWriter = (chipsOf: ChipLookup): MarkdownWriter =>
  memoize((element) => selectionMarkdown(element, chipsOf));

export function markdownBlocks(elements: readonly MarkdownElement[], write: MarkdownWriter): MarkdownBlock[] {
  const blocks: MarkdownBlock[] = [];
  let run: string[] = [];
  let runKey = '';
  let length = 0;
  const endRun = () => {
    const markdown = run.join('');
    if (markdown.trim()) blocks.push({ key: runKey, markdown });
    run = [];
    length = 0;
  };
  for (const element of elements) {
    const markdown = write(element);
    if (markdown === null) {
      endRun();
      blocks.push({ key: element.key, element });
    } else {
      if (!run.length) runKey = element.key;
      run.push(markdown);
      length += markdown.length;
      // Splits between blocks only, not within a line.
      if (length > LONG_TEXT && markdown.endsWith('\n')) endRun();
    }
  }
  endRun();
  return blocks;
}
