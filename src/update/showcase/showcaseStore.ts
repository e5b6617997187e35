/*
 * Keeps the downloaded slide sets by language, in memory and in key-value storage, with built-in
 * text slides for a language that has none. loadShowcases fills the memory once per run;
 * storeShowcase replaces one language's set, writes all sets and then publishes them. It starts
 * from the sets in memory, so loading has to finish first, or the other languages would be lost
 * from storage.
 */
import { isUiLanguage, type UiLanguage } from '@/i18n/languages';
import { getLanguage, getUiLanguage, t, useUiLanguage } from '@/i18n/translation';
import { parseJson } from '@/lib/parseJson';
import { createStore } from '@/lib/store';
import { cacheFolder, displayUri } from '@/platform/files/fileSystem';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { type PosterSlide, readStoredSets, type StoredSet } from './showcaseAnswer';
import { isPicture } from './shownPoster';

const STORAGE_KEY = 'duriv.showcase.v2';

/**
 * `posters` is derived from `slides` by withPosters. It is left out of storage and computed again
 * at each start.
 */
type Showcase = StoredSet & { posters: readonly PosterSlide[] };
type Showcases = ReadonlyMap<UiLanguage, Showcase>;

/**
 * The map isn't changed in place: storeShowcase copies it and sets a new one.
 */
const showcases = createStore<{ isLoaded: boolean; sets: Showcases }>({ isLoaded: false, sets: new Map() });

function builtInSlides(): readonly PosterSlide[] {
  const slide = (id: string, bg: string, title: string, sub: string) => ({ id, bg, title, sub });
  return [
    slide('agent', '#1d2b3a', t('updateScreen.computerTitle'), t('updateScreen.computerSub')),
    slide('video', '#3a2233', t('updateScreen.videoTitle'), t('updateScreen.videoSub')),
    slide('global-search', '#1f3b33', t('updateScreen.searchTitle'), t('updateScreen.searchSub')),
  ];
}

const builtIn = new Map<UiLanguage, readonly PosterSlide[]>();

/** Returns the same list until the slides change. */
export function getShowcase(language: UiLanguage = getLanguage()): readonly PosterSlide[] {
  const stored = showcases.get().sets.get(language);
  if (stored) return stored.posters;
  // The built-in texts come from `t`, so they are kept by UI language and not by the `language`
  // argument.
  const slides = builtIn.get(getUiLanguage()) ?? builtInSlides();
  builtIn.set(getUiLanguage(), slides);
  return slides;
}

export function useShowcase(): readonly PosterSlide[] {
  // Runs at each render, but only the first call starts loading.
  void loadShowcases();
  // Renders again when the language changes, which the store of sets doesn't know about.
  useUiLanguage();
  return showcases.use(() => getShowcase());
}

export const useShowcaseLoaded = (): boolean => showcases.use(({ isLoaded }) => isLoaded);

export const storedShowcases = () => showcases.get().sets;

export async function storeShowcase(language: UiLanguage, set: StoredSet): Promise<void> {
  const shown = await withPosters(set);
  const sets = new Map(showcases.get().sets).set(language, shown);
  const stored = [...sets].map(([tag, { posters, ...kept }]) => [tag, kept]);
  // If writing fails, the new slides are still used in this run, but the next start won't find
  // them.
  await keyValueStorage
    .setItem(STORAGE_KEY, JSON.stringify({ sets: Object.fromEntries(stored) }))
    .catch(() => {});
  showcases.set({ isLoaded: true, sets });
}

/** Adds addresses that pictures can be shown from. */
async function withPosters(set: StoredSet): Promise<Showcase> {
  const posters = set.slides.map(async ({ id, file, bg, title, sub }) => {
    return { id, uri: await displayUri(cacheFolder + file), bg, title, sub };
  });
  return { ...set, posters: await Promise.all(posters) };
}

async function loadSets(): Promise<Showcases> {
  const stored = readStoredSets(parseJson((await keyValueStorage.getItem(STORAGE_KEY)) ?? ''));
  const sets = new Map<UiLanguage, Showcase>();
  for (const [language, set] of Object.entries(stored?.sets ?? {})) {
    if (!isUiLanguage(language) || set.slides.length === 0) continue;
    // Android may have cleared the cache.
    const found = await Promise.all(set.slides.map(({ file }) => isPicture(cacheFolder + file)));
    // A single missing picture drops the whole set: with four of five files left, the built-in
    // slides appear.
    if (found.every(Boolean)) sets.set(language, await withPosters(set));
  }
  return sets;
}

let loading: Promise<void> | undefined;

export function loadShowcases(): Promise<void> {
  // The promise is kept, so calls during and after loading share it. A failed read counts as
  // having no sets; `isLoaded` still becomes true and callers get no error.
  loading ??= loadSets()
    .catch(() => new Map())
    .then((sets) => showcases.set({ isLoaded: true, sets }));
  return loading;
}
