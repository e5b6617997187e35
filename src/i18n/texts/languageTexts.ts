import type { TextTable } from '../keyedLookup';

export type PhraseDictionary = Readonly<Record<string, string>>;

export type LanguageTexts = {
  readonly table: TextTable;
  /** Missing for English and Chinese, which `useCopy` tables contain. */
  readonly phrases?: PhraseDictionary;
};
