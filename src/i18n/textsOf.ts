import type { UiLanguage } from './languages';
import type { LanguageTexts } from './texts/languageTexts';

// A table is built on its first use: at start that is English and the language of the interface.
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

/** The texts of a language; null while they aren't there, and English shows. */
export const textsOf = (language: UiLanguage): LanguageTexts | null => TEXTS[language]();

/** Fetches the texts of a language. Null when they are there, as always on phones. Never fails, but may take long. */
export const bringTexts = (_language: UiLanguage): Promise<void> | null => null;
