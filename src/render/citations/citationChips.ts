import { withEllipsis } from '@/lib/cutText';
import { parseCitationKey } from '@/render/markup/citationLinks';
import type { CitationGroups, CitationSource } from './citationSources';
import { loadedFavicon } from './favicons';
import { isChatHistory, shortName, sourceUrlKey } from './siteNames';

type ChipSources = readonly CitationSource[];

/** `key`: the part of the chip's link after "qelcite://". */
export type CitationChip = { key: string; label: string; icon?: string };

const MAX_LABEL_LENGTH = 14;

/** The site of all these sources. "" if they come from several sites or from chats. */
function commonSite(sources: ChipSources): string {
  const sites = new Set(
    sources.map((source) => (isChatHistory(source) ? '' : shortName(source).toLowerCase())),
  );
  const [site = ''] = sites;
  return sites.size === 1 ? site : '';
}

/**
 * Takes the sources of each citation and returns the sources of each chip: repeated pages are dropped, and
 * sources of the same site share a chip.
 */
export function collapseCitationRow(rows: readonly ChipSources[]): CitationSource[][] {
  const seen = new Set<string>();
  const result: CitationSource[][] = [];
  const bySite = new Map<string, CitationSource[]>();
  for (const row of rows) {
    const newSources = row.filter((source) => {
      const key = sourceUrlKey(source);
      if (key && seen.has(key)) return false;
      seen.add(key);
      return true;
    });
    if (!newSources.length) continue;
    const site = commonSite(newSources);
    const sameSite = site && bySite.get(site);
    if (sameSite) {
      sameSite.push(...newSources);
      continue;
    }
    result.push(newSources);
    if (site) bySite.set(site, newSources);
  }
  return result;
}

const shortChipName = (source: CitationSource): string =>
  withEllipsis(shortName(source).replace(/\s+/g, '\u00a0'), MAX_LABEL_LENGTH);

function citationChipLabel(sources: ChipSources): string {
  const [first] = sources;
  if (!first) return '';
  return shortChipName(first) + (sources.length > 1 ? `\u00a0+${sources.length - 1}` : '');
}

function chipOf(sources: ChipSources, key: string, fallback: string): CitationChip {
  const label = citationChipLabel(sources);
  const icon = label && sources[0] ? loadedFavicon(sources[0]) : '';
  return { key, label: label || fallback, ...(icon && { icon }) };
}

/** The chips of a citation link. Sources that haven't loaded yet share one chip with the fallback label. */
export function citationRunChips(key: string, groups: CitationGroups, fallback: string): CitationChip[] {
  const { ids } = parseCitationKey(key);
  const loaded = ids.filter((id) => groups.get(id)?.length);
  const missing = ids.filter((id) => !groups.get(id)?.length);
  const rows = collapseCitationRow(loaded.map((id) => groups.get(id) ?? []));
  const chipKey = (row: number) => loaded.join(',') + (rows.length > 1 ? `#${row}` : '');
  const chips = rows.map((sources, row) => chipOf(sources, chipKey(row), fallback));
  return missing.length ? [...chips, { key: missing.join(','), label: fallback }] : chips;
}

/** The sources of one chip, or of the whole link if the key has no row number. */
export function citationChipSources(key: string, lists: readonly ChipSources[]): CitationSource[] {
  const rows = collapseCitationRow(lists);
  const { row } = parseCitationKey(key);
  return (row === null ? undefined : rows[row]) ?? rows.flat();
}
