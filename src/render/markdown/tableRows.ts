/**
 * Recognizes the lines of a table and counts their cells; a bar behind a backslash separates
 * nothing.
 */
export const TABLE_LINE = /^\s*\|/;
export const DELIMITER_LINE = /^\s*(?:\|\s*)?:?-+:?\s*(?:\|\s*:?-+:?\s*)*(?:\|\s*)?$/;
export const ENDS_WITH_BAR = /(?<!\\)\|\s*$/;
const BAR = /(?<!\\)\|/g;

export const cellCount = (line: string): number =>
  line.replace(TABLE_LINE, '').replace(ENDS_WITH_BAR, '').split(BAR).length;
