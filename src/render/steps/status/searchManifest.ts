const SEARCH = /<qelsearch>[\s\S]*?<\/qelsearch>/;

/** A reply's text without the block in which it announces its searches, finished or not. */
export function stripSearchManifest(text: string): string {
  const start = text.indexOf('<qelsearch>');
  if (start < 0) return text;
  return SEARCH.test(text) ? text.replace(SEARCH, '').trimStart() : text.slice(0, start);
}
