/** A text as a part of a regular expression that finds the very same text. */
export const quotePattern = (text: string): string => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
