/** Escapes a text for use in a regular expression. */
export const quotePattern = (text: string): string => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
