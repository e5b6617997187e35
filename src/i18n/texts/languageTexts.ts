import type { TextTable } from '../keyedLookup';

/** Translations by English phrase, which must match the phrase in the code exactly. */
export type PhraseDictionary = Readonly<Record<string, string>>;

export type LanguageTexts = {
  readonly table: TextTable;
  /** Null for English and Chinese, which `useCopy` tables contain. */
  readonly phrases: PhraseDictionary | null;
};
