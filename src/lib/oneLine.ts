/**
 * Turns each run of whitespace, line breaks included, into one space and trims the ends.
 */
export const oneLine = (text: string): string => text.replace(/\s+/g, ' ').trim();
