import { pause } from '@/lib/pause';
import { loadScripts } from '@/platform/system/lazyScripts';
import type { UiLanguage } from './languages';
import * as english from './texts/en';
import type { LanguageTexts } from './texts/languageTexts';

const TRY_AGAIN_MS = 10_000;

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

const arrived = new Map<UiLanguage, LanguageTexts>();
const coming = new Map<UiLanguage, Promise<void>>();

export const textsOf = (language: UiLanguage): LanguageTexts | null =>
  language === 'en' ? english : (arrived.get(language) ?? null);

async function fetchTexts(language: Exclude<UiLanguage, 'en'>): Promise<void> {
  while (!arrived.has(language)) {
    try {
      arrived.set(language, await loadScripts(FILES[language]));
    } catch {
      await pause(TRY_AGAIN_MS);
    }
  }
}

export function loadTexts(language: UiLanguage): Promise<void> | null {
  if (language === 'en' || arrived.has(language)) return null;
  const fetching = coming.get(language) ?? fetchTexts(language);
  coming.set(language, fetching);
  return fetching;
}
