import type { UiLanguage } from './languages';
import type { LanguageTexts } from './texts/languageTexts';

// Each language is loaded on its first use. The app starts with English and the current language.
const TEXTS: Readonly<Record<UiLanguage, () => LanguageTexts>> = {
  en: () => require('./texts/en') as typeof import('./texts/en'),
  'zh-CN': () => require('./texts/zh-CN') as typeof import('./texts/zh-CN'),
  'zh-TW': () => require('./texts/zh-TW') as typeof import('./texts/zh-TW'),
  'pt-BR': () => require('./texts/pt-BR') as typeof import('./texts/pt-BR'),
  es: () => require('./texts/es') as typeof import('./texts/es'),
  ja: () => require('./texts/ja') as typeof import('./texts/ja'),
  ko: () => require('./texts/ko') as typeof import('./texts/ko'),
  id: () => require('./texts/id') as typeof import('./texts/id'),
  vi: () => require('./texts/vi') as typeof import('./texts/vi'),
};

/** Null while a browser is still loading the texts. */
export const textsOf = (language: UiLanguage): LanguageTexts | null => TEXTS[language]();

/** Returns null if the texts are already there, as always on phones. The promise never rejects. */
export const loadTexts = (_language: UiLanguage): Promise<void> | null => null;
