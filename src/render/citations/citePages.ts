import { CITE_SCHEME, citationLinks, parseCitationKey } from '@/render/markup/citationLinks';
import { citationChipSources } from './citationChips';
import { citationClaim } from './citationClaims';
import { type CitationGroups, type CitationSource, sourceIndex } from './citationSources';
import { sourceUrlKey } from './siteNames';

export type CitationSourceRef = { kind?: 'platform'; artifactId: string; index: number };

/** `claim`: what the reply says on the basis of this source. */
export type CitePage = { source: CitationSource; ref: CitationSourceRef | null; claim: string };

export type CitePageSet = { pages: readonly CitePage[]; start: number };

function citationSourceRefs(ids: readonly string[], lists: readonly (readonly CitationSource[])[]) {
  const refs = new Map<CitationSource, CitationSourceRef>();
  ids.forEach((artifactId, listIndex) => {
    for (const source of lists[listIndex] ?? []) {
      const index = sourceIndex(source);
      if (index !== undefined && !refs.has(source)) refs.set(source, { artifactId, index });
    }
  });
  return refs;
}

function pagesOfKey(reply: string, key: string, groups: CitationGroups): CitePage[] {
  const { ids } = parseCitationKey(key);
  const lists = ids.map((id) => groups.get(id) ?? []);
  const refs = citationSourceRefs(ids, lists);
  const claim = citationClaim(reply, ids);
  return citationChipSources(key, lists).map((source) => ({ source, ref: refs.get(source) ?? null, claim }));
}

/** "](qelcite://ID,ID)" */
const CITATION_KEYS = new RegExp(`\\]\\(${CITE_SCHEME}([^)]+)\\)`, 'g');

/** All pages of the reply without duplicates. `start` is the index of the first tapped page. */
function mergedPages(tappedPages: readonly CitePage[], allPages: readonly CitePage[]): CitePageSet {
  const keyOf = ({ source }: CitePage) => sourceUrlKey(source);
  const pages = new Map<string, CitePage>();
  for (const page of allPages) if (!pages.has(keyOf(page))) pages.set(keyOf(page), page);
  const [first] = tappedPages;
  const start = first ? [...pages.keys()].indexOf(keyOf(first)) : -1;
  if (start === -1 || pages.size <= tappedPages.length) return { pages: tappedPages, start: 0 };
  // A source may back several statements: its page shows the one that was tapped.
  for (const page of tappedPages) if (pages.has(keyOf(page))) pages.set(keyOf(page), page);
  return { pages: [...pages.values()], start };
}

/** "gone": the server has deleted the sources. */
export type ShownSources = CitePageSet | 'loading' | 'gone';

export function replyCitePages(reply: string, tappedKey: string, groups: CitationGroups): ShownSources {
  const tappedPages = pagesOfKey(reply, tappedKey, groups);
  if (!tappedPages.length) {
    return parseCitationKey(tappedKey).ids.every((id) => groups.has(id)) ? 'gone' : 'loading';
  }
  const keys = [...citationLinks(reply).matchAll(CITATION_KEYS)].map(([, key = '']) => key);
  return mergedPages(
    tappedPages,
    keys.flatMap((key) => pagesOfKey(reply, key, groups)),
  );
}
