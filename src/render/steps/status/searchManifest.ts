const SEARCH = /<qelsearch>[\s\S]*?<\/qelsearch>/;

/** Removes the block in which a reply announces its searches, even if the block is unfinished. */
export function stripSearchManifest(text: string): string {
  const start = text.indexOf('<qelsearch>');
  if (start < 0) return text;
  return SEARCH.test(text) ? text.replace(SEARCH, '').trimStart() : text.slice(0, start);
}
