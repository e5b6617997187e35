/*
 * Turns platform results into the pages that the list of sources shows. Each entry becomes a
 * citation source plus a reference to its place in the artifact, and entries with the same URL are
 * then merged into one page.
 */
import type { CitationSource } from '@/api/endpoints/chat/replySources';
import type { CitePage, CitePageSet } from '@/render/citations/citePages';
import { type PlatformEntry, platformValue } from './platformCard';

const LOOKS_LIKE_DATE = /\d{4}[-/.年]\d{1,2}|\d{1,2}月\d{1,2}日|[天时分]前|昨天|ago|yesterday/i;

/** Some platforms put the date into `stats`. */
function dateOf({ item }: PlatformEntry): string {
  const stats = platformValue(item.stats);
  const date = platformValue(item.date);
  return date || platformValue(item.stats_kind) || !LOOKS_LIKE_DATE.test(stats) ? date : stats;
}

export const sourceOf = (entry: PlatformEntry): CitationSource => ({
  url: platformValue(entry.item.url),
  title: platformValue(entry.item.title),
  snippet: platformValue(entry.item.snippet),
  name: platformValue(entry.item.source),
  date: dateOf(entry),
});

function sourcePage(artifactId: string, entry: PlatformEntry, context: string): CitePage {
  // `indexOf` compares by identity, so the entry must hold the same object as `meta.items`. A
  // copied item, or a `meta` without items, gives -1 and therefore a null `ref`.
  const index = entry.meta.items?.indexOf(entry.item) ?? -1;
  return {
    source: sourceOf(entry),
    ref: index < 0 ? null : { kind: 'platform', artifactId, index },
    claim: context,
  };
}

/** Pages for the list of sources, one for each URL. `pressed`: index of the entry to begin with. */
export function sourcePages(
  artifactId: string,
  entries: readonly PlatformEntry[],
  pressed: number,
  context: string,
): CitePageSet {
  const pages = new Map<string, CitePage>();
  let start = 0;
  entries.forEach((entry, index) => {
    const page = sourcePage(artifactId, entry, context);
    const { url } = page.source;
    // The pressed entry replaces an earlier page with its URL, but a Map keeps the key's first
    // position. For URLs a, b, a with `pressed` 2, the pages are the third entry and b, and
    // `start` is 0. Later entries are added behind it, so `start` stays right.
    if (index === pressed || !pages.has(url)) pages.set(url, page);
    if (index === pressed) start = [...pages.keys()].indexOf(url);
  });
  return { pages: [...pages.values()], start };
}
