/*
 * Loads the texts of a language in the browser when they are first requested, while English is
 * imported up front. `loadTexts` starts or joins a load, which fills `loadedTexts`; until then,
 * `textsOf` answers null for that language.
 */
import { pause } from '@/lib/pause';
import { loadScripts } from '@/platform/system/lazyScripts';
import type { UiLanguage } from './languages';
import * as english from './texts/en';
import type { LanguageTexts } from './texts/languageTexts';

const RETRY_MS = 10_000;

const FILES: Readonly<Record<Exclude<UiLanguage, 'en'>, () => Promise<LanguageTexts>>> = {
  'zh-CN': () => import('./texts/zh-CN'),
  'zh-TW': () => import('./texts/zh-TW'),
  'pt-BR': () => import('./texts/pt-BR'),
  es: () => import('./texts/es'),
  ja: () => import('./texts/ja'),
  ko: () => import('./texts/ko'),
  id: () => import('./texts/id'),
  vi: () => import('./texts/vi'),
};

const loadedTexts = new Map<UiLanguage, LanguageTexts>();
const runningLoads = new Map<UiLanguage, Promise<void>>();

export const textsOf = (language: UiLanguage): LanguageTexts | null =>
  language === 'en' ? english : (loadedTexts.get(language) ?? null);

/** Tries until it succeeds. */
async function fetchTexts(language: Exclude<UiLanguage, 'en'>): Promise<void> {
  // A failed load is tried again after ten seconds, without limit, so the promise stays pending
  // instead of rejecting. `applyLanguage` relies on this, as it handles no rejection.
  while (!loadedTexts.has(language)) {
    try {
      loadedTexts.set(language, await loadScripts(FILES[language]));
    } catch {
      await pause(RETRY_MS);
    }
  }
}

export function loadTexts(language: UiLanguage): Promise<void> | null {
  if (language === 'en' || loadedTexts.has(language)) return null;
  // Callers that ask while a load is running share its promise, so that there is a single retry
  // loop per language.
  const fetching = runningLoads.get(language) ?? fetchTexts(language);
  runningLoads.set(language, fetching);
  return fetching;
}
