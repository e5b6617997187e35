/** Puts something before all that a page brings, but for what says which kind of page it is. */
export const atStart = (html: string, part: string): string =>
  html.replace(/^\s*(<!doctype[^>]*>)?/i, (start) => start + part);
