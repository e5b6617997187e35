import { citationChipSources } from './citationChips';
import { citationClaim } from './citationClaims';
import { CITE_SCHEME, citationLinks, parseCitationKey } from './citationLinks';
import { type CitationSource, loadCitationSources, sourcePlace } from './citationSources';
import { sourceUrlKey } from './siteNames';

/** Where the service keeps a source: its place in an artifact, or in a platform card. */
export type CitationSourceRef = { kind?: 'platform'; artifactId: string; index: number };

/** One source, and what the reply says that rests on it. */
export type CitePage = { source: CitationSource; ref: CitationSourceRef | null; claim: string };

export type CitePageSet = { pages: readonly CitePage[]; start: number };

const LONGEST_WAIT_MS = 1000;

function citationSourceRefs(ids: readonly string[], lists: readonly (readonly CitationSource[])[]) {
  const refs = new Map<CitationSource, CitationSourceRef>();
  ids.forEach((artifactId, place) => {
    for (const source of lists[place] ?? []) {
      const index = sourcePlace(source);
      if (index !== undefined && !refs.has(source)) refs.set(source, { artifactId, index });
    }
  });
  return refs;
}

type Load = (id: string) => Promise<readonly CitationSource[]>;

/** The sources behind one chip of a reply. */
async function pagesOfKey(reply: string, key: string, load: Load): Promise<CitePage[]> {
  const { ids } = parseCitationKey(key);
  const lists = await Promise.all(ids.map(load));
  const refs = citationSourceRefs(ids, lists);
  const claim = citationClaim(reply, ids);
  return citationChipSources(key, lists).map((source) => ({ source, ref: refs.get(source) ?? null, claim }));
}

const KEYS = new RegExp(`\\]\\(${CITE_SCHEME}([^)]+)\\)`, 'g');

/** The pages of all citations of a reply. What isn't there in time is left out: nobody waits for a slow source. */
async function pagesInTime(reply: string): Promise<CitePage[]> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<readonly CitationSource[]>((resolve) => {
    timer = setTimeout(() => resolve([]), LONGEST_WAIT_MS);
  });
  const keys = [...citationLinks(reply).matchAll(KEYS)].map(([, key = '']) => key);
  const load: Load = (id) => Promise.race([loadCitationSources(id), late]);
  const pages = await Promise.all(keys.map((key) => pagesOfKey(reply, key, load)));
  clearTimeout(timer);
  return pages.flat();
}

/** Puts the tapped pages among those of the whole reply, each address once. */
function mergedPages(tapped: readonly CitePage[], all: readonly CitePage[]): CitePageSet {
  const keyOf = ({ source }: CitePage) => sourceUrlKey(source);
  const pages = new Map<string, CitePage>();
  for (const page of all) if (!pages.has(keyOf(page))) pages.set(keyOf(page), page);
  const [first] = tapped;
  const start = first ? [...pages.keys()].indexOf(keyOf(first)) : -1;
  if (start === -1 || pages.size <= tapped.length) return { pages: tapped, start: 0 };
  for (const page of tapped) if (pages.has(keyOf(page))) pages.set(keyOf(page), page);
  return { pages: [...pages.values()], start };
}

/** All sources of a reply, open at those of the tapped chip. Null when these can't be had. */
export async function replyCitePages(reply: string, tappedKey: string): Promise<CitePageSet | null> {
  const [tapped, all] = await Promise.all([
    pagesOfKey(reply, tappedKey, loadCitationSources),
    pagesInTime(reply),
  ]);
  return tapped.length ? mergedPages(tapped, all) : null;
}
