import type { Token } from 'markdown-it';

/**
 * A position in a growing text above which nothing changes any more, as long as the first `unchangedLength`
 * characters stay the same.
 */
type Cut = { offset: number; unchangedLength: number };

/** A line with "|" may turn out to be the head of a table. */
const hasNoBar = (line = '') => !line.includes('|');
const isBlankLine = (line = '') => !/[^ \t]/.test(line);
const lengthOf = (lines: readonly string[]) => lines.reduce((length, line) => length + line.length + 1, 0);

/**
 * Cuts above the last block that can't be merged into an earlier one: it follows a blank line or is a list,
 * and its first line is complete. (A line "1" could become "1. " and continue a list.) `blocks`: the number of
 * blocks above the cut.
 */
export function lastBlockCut(
  tokens: readonly Token[],
  lines: readonly string[],
): (Cut & { blocks: number }) | null {
  const blocks = tokens.filter(({ level, nesting }) => level === 0 && nesting >= 0);
  for (let index = blocks.length - 1; index > 0; index -= 1) {
    const { type = '', map } = blocks[index] ?? {};
    const line = map?.[0] ?? 0;
    if (line === 0 || line >= lines.length - 1) continue;
    const followsBlankLine = isBlankLine(lines[line - 1]);
    if (!followsBlankLine && !(type.endsWith('list_open') && hasNoBar(lines[line]))) continue;
    const offset = lengthOf(lines.slice(0, line));
    // Right below a paragraph, a list is a block of its own only as long as its first line stays the same.
    return {
      offset,
      unchangedLength: followsBlankLine ? offset : offset + lengthOf(lines.slice(line, line + 1)),
      blocks: index,
    };
  }
  return null;
}

/** Lists and tables with fewer items or rows are parsed again as a whole with each update. */
const MIN_PARTS_TO_CUT = 20;
/**
 * The last two items or rows are parsed again: the last one may still grow, and the text can only be cut at a
 * line that is complete.
 */
export const OPEN_PARTS = 2;

/**
 * Cuts between the items of a long list, or the rows of a long table, at the end of the text. `head`: the
 * first two lines of the table, which are needed to parse its other rows.
 */
export function lastPartCut(
  tokens: readonly Token[],
  lines: readonly string[],
): (Cut & { head: string }) | null {
  if (!/^(?:(?:bullet|ordered)_list|table)_close$/.test(tokens.at(-1)?.type ?? '')) return null;
  const start = tokens.findLastIndex(({ level, nesting }) => level === 0 && nesting > 0);
  const isTable = tokens[start]?.type === 'table_open';
  const parts = tokens
    .slice(start)
    .filter(({ type, level }) => (isTable ? type === 'tr_open' : type === 'list_item_open' && level === 1));
  const line = parts.at(-OPEN_PARTS)?.map?.[0];
  if (parts.length < MIN_PARTS_TO_CUT || line === undefined || !(isTable || hasNoBar(lines[line])))
    return null;
  const first = tokens[start]?.map?.[0] ?? 0;
  return {
    offset: lengthOf(lines.slice(0, line)),
    unchangedLength: lengthOf(lines.slice(0, line + 1)),
    head: isTable ? `${lines.slice(first, first + 2).join('\n')}\n` : '',
  };
}
