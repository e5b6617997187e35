import type { SetAside } from '@/render/markup/placeholders';

export const TABLE_LINE = /^\s*\|/;
export const DELIMITER_LINE = /^\s*(?:\|\s*)?:?-+:?\s*(?:\|\s*:?-+:?\s*)*(?:\|\s*)?$/;
export const ENDS_IN_CELL = /(?<!\\)\|\s*$/;
/** Ends a line within a cell, where a real end would be that of the row. Blanks beside it go, as in any line. */
export const CELL_LINE_END = '\v';
const BAR = /(?<!\\)\|/g;

export const cellCount = (line: string): number =>
  line.replace(TABLE_LINE, '').replace(ENDS_IN_CELL, '').split(BAR).length;

const CODE = /\ue130QELCODE\d+\ue131/g;

/**
 * "`a | b`" in a table is one cell, though its bar would end it there and push the last cells out. `aside` holds
 * the code.
 */
export function withWholeCodeCells(text: string, aside: SetAside): string {
  if (!text.includes('|') || !text.includes('\ue130QELCODE')) return text;
  let columns = 0;
  return text
    .split('\n')
    .map((line) => {
      if (!TABLE_LINE.test(line)) columns = 0;
      else if (!columns && DELIMITER_LINE.test(line)) columns = cellCount(line);
      else if (columns === cellCount(line))
        return line.replace(CODE, (place) => aside.restore(place).replace(BAR, '\\|'));
      return line;
    })
    .join('\n');
}
