import type { TextTable } from '../keyedLookup';
import type { UiLanguage } from '../languages';
import { TRANSLATION_EN } from './en';

// A table is built on its first use: at start that is English and the language of the interface.
const TABLES: Partial<Record<UiLanguage, () => TextTable>> = {
  en: () => TRANSLATION_EN,
  'zh-CN': () => (require('./zh-CN') as typeof import('./zh-CN')).TRANSLATION_ZH_CN,
  'zh-TW': () => (require('./zh-TW') as typeof import('./zh-TW')).TRANSLATION_ZH_TW,
  'pt-BR': () => (require('./pt-BR') as typeof import('./pt-BR')).TRANSLATION_PT_BR,
  es: () => (require('./es') as typeof import('./es')).TRANSLATION_ES,
  ja: () => (require('./ja') as typeof import('./ja')).TRANSLATION_JA,
  ko: () => (require('./ko') as typeof import('./ko')).TRANSLATION_KO,
  id: () => (require('./id') as typeof import('./id')).TRANSLATION_ID,
  vi: () => (require('./vi') as typeof import('./vi')).TRANSLATION_VI,
};

export const hasTexts = (language: UiLanguage) => Object.hasOwn(TABLES, language);

/** The texts of a language; null while it has none, and English shows. */
export const tableForLanguage = (language: UiLanguage): TextTable | null => TABLES[language]?.() ?? null;
