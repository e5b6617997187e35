/** A text without line breaks, outer spaces and repeated ones. */
export const oneLine = (text: string): string => text.replace(/\s+/g, ' ').trim();
