import type { TextTable } from '../keyedLookup';

export type PhraseDictionary = Readonly<Record<string, string>>;

/** What a browser loads for a language. Each file in this folder has the texts of one. */
export type LanguageTexts = {
  readonly table: TextTable;
  /** Missing for English and Chinese, which `useCopy` tables contain. */
  readonly phrases?: PhraseDictionary;
};
