import type { CitationSource } from '@/api/endpoints/chat/replySources';
import { type PlatformEntry, platformValue } from './platformCard';

/** Where the server finds the passage of a source. */
export type PlatformSourceRef = { kind: 'platform'; artifactId: string; index: number };

/** Shows sources of a reply, beginning with one of them; the context is what stands before the card. */
export type OpenPlatformSources = (
  sources: readonly CitationSource[],
  refs: readonly (PlatformSourceRef | null)[],
  start: number,
  context: string,
) => void;

const LOOKS_LIKE_DATE = /\d{4}[-/.年]\d{1,2}|\d{1,2}月\d{1,2}日|[天时分]前|昨天|ago|yesterday/i;

/** Some platforms give the date as their only figure. */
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

export function sourceRefOf(artifactId: string, { item, meta }: PlatformEntry): PlatformSourceRef | null {
  const index = meta.items?.indexOf(item) ?? -1;
  return index < 0 ? null : { kind: 'platform', artifactId, index };
}
