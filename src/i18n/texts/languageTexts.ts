import type { TextTable } from '../keyedLookup';

/** Translations by English phrase, character for character as a screen writes it. */
export type PhraseDictionary = Readonly<Record<string, string>>;

export type LanguageTexts = {
  readonly table: TextTable;
  /** Null for the languages that screens write out themselves. */
  readonly phrases: PhraseDictionary | null;
};
