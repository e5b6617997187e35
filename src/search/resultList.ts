/*
 * Turns search results that are already sorted per category into the flat rows of one tab, and
 * picks the failed lists which that tab reports. The tab and category types derive from
 * `SEARCH_TABS`, so a new entry there becomes a required key of `SearchResults`. A tab for one
 * category shows its full list without a head; the tab with all results puts a head above a short
 * cut of each category that isn't empty.
 */
import type { TextKey } from '@/i18n/translation';
import type { ChatHitGroup } from './chatHitGroups';
import { isTitleMatch, type SearchHit } from './ranking';

export const SEARCH_TABS = [
  { key: 'all', label: 'search.all' },
  { key: 'chats', label: 'search.chats' },
  { key: 'projects', label: 'drawer.projects' },
  { key: 'files', label: 'tabs.files' },
  { key: 'customize', label: 'drawer.customize' },
  { key: 'friends', label: 'search.friends' },
  { key: 'routines', label: 'bots.routines' },
] as const satisfies readonly { key: string; label: TextKey }[];

export type SearchTab = (typeof SEARCH_TABS)[number]['key'];
export type Category = Exclude<SearchTab, 'all'>;
type RankedCategory = Exclude<Category, 'chats'>;

export type SearchResults = { chats: readonly ChatHitGroup[] } & Readonly<
  Record<RankedCategory, readonly SearchHit[]>
>;

export type ResultRow =
  | { type: 'head'; key: string; category: Category; hasMore: boolean }
  | { type: 'chat'; key: string; group: ChatHitGroup }
  | { type: 'hit'; key: string; hit: SearchHit };

/**
 * The type doesn't demand completeness: a category left out here would still compile and fill its
 * own tab, but be absent from the tab with all results. The order here also breaks ties in
 * `sectionOrder`.
 */
const RANKED: readonly RankedCategory[] = ['projects', 'files', 'customize', 'friends', 'routines'];
const CHATS_IN_ALL = 3;
const HITS_IN_ALL = 4;

export const labelOf = (tab: SearchTab): TextKey =>
  SEARCH_TABS.find(({ key }) => key === tab)?.label ?? 'search.all';

const rowsOf = (category: Category, results: SearchResults): ResultRow[] =>
  category === 'chats'
    ? results.chats.map((group) => ({ type: 'chat', key: `chat:${group.key}`, group }))
    : results[category].map((hit) => ({ type: 'hit', key: hit.key, hit }));

/** Sections with a matching title come first, then chats. */
function sectionOrder(results: SearchResults): Category[] {
  const hasTitleMatch = (category: RankedCategory) => results[category].some(isTitleMatch);
  // The two filters complement each other, so each category appears once. If only friends match by
  // title, the order is friends, chats, projects, files, customize, routines.
  return [...RANKED.filter(hasTitleMatch), 'chats', ...RANKED.filter((category) => !hasTitleMatch(category))];
}

export function resultRows(tab: SearchTab, results: SearchResults): ResultRow[] {
  if (tab !== 'all') return rowsOf(tab, results);
  return sectionOrder(results).flatMap((category): ResultRow[] => {
    const rows = rowsOf(category, results);
    if (!rows.length) return [];
    const limit = category === 'chats' ? CHATS_IN_ALL : HITS_IN_ALL;
    // `hasMore` is taken from the uncut rows: five friends give a head with `hasMore` set and four
    // hits.
    const head: ResultRow = {
      type: 'head',
      key: `head:${category}`,
      category,
      hasMore: rows.length > limit,
    };
    return [head, ...rows.slice(0, limit)];
  });
}

export type FailedList = {
  category: Category;
  /** The tab with all results reports this list's failure, too. */
  isPrimary?: boolean;
};

/**
 * Returns the categories whose failure is shown. On the tab with all results, a list that isn't primary
 * reports its failure only if nothing was found and no primary list has failed.
 */
export function shownFailures(failed: readonly FailedList[], tab: SearchTab, isEmpty: boolean): Category[] {
  const primary = failed.filter(({ isPrimary }) => isPrimary);
  const shownInAll = primary.length || !isEmpty ? primary : failed;
  // Two lists can share a category, so the set keeps it from being reported twice.
  return [...new Set((tab === 'all' ? shownInAll : failed).map(({ category }) => category))];
}
