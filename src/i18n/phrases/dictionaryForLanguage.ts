import type { UiLanguage } from '../languages';

/** Translations by English phrase, character for character as a screen writes it. */
export type PhraseDictionary = Readonly<Record<string, string>>;

// A dictionary is built on its first use.
const DICTIONARIES: Partial<Record<UiLanguage, () => PhraseDictionary>> = {
  'pt-BR': () => (require('./pt-BR') as typeof import('./pt-BR')).PHRASES_PT_BR,
  es: () => (require('./es') as typeof import('./es')).PHRASES_ES,
  ja: () => (require('./ja') as typeof import('./ja')).PHRASES_JA,
  ko: () => (require('./ko') as typeof import('./ko')).PHRASES_KO,
  id: () => (require('./id') as typeof import('./id')).PHRASES_ID,
  vi: () => (require('./vi') as typeof import('./vi')).PHRASES_VI,
};

/** The phrases of a language; null for the languages that screens write out themselves, and while it has none. */
export const dictionaryForLanguage = (language: UiLanguage): PhraseDictionary | null =>
  DICTIONARIES[language]?.() ?? null;
