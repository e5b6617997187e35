import { isValidElement } from 'react';
import { isRecord } from '@/lib/isRecord';
import { fillPlaceholders } from './fillPlaceholders';
import type { ContentLanguage, UiLanguage } from './languages';
import type { Phrase } from './phrases/phraseList';
import type { PhraseDictionary } from './texts/languageTexts';
import { textsOf } from './textsOf';
import { getUiLanguage } from './translation';

/**
 * Texts that are defined beside their screen, in English and Chinese. i18n/phrases translates the English
 * ones into the other six languages.
 */
export type InlineCopyTable<Copy> = { en: Copy } & Record<Exclude<ContentLanguage, 'en'>, NoInfer<Copy>>;

const dictionaryOf = (language: UiLanguage) => textsOf(language)?.phrases ?? null;

const phraseIn = (dictionary: PhraseDictionary | null, phrase: string): string =>
  (dictionary && Object.hasOwn(dictionary, phrase) && dictionary[phrase]) || phrase;

const isPlainRecord = (value: unknown): value is Record<string, unknown> =>
  isRecord(value) && Object.getPrototypeOf(value) === Object.prototype && !isValidElement(value);

function translated(value: unknown, dictionary: PhraseDictionary): unknown {
  if (typeof value === 'string') return phraseIn(dictionary, value);
  if (Array.isArray(value)) return value.map((entry) => translated(entry, dictionary));
  if (!isPlainRecord(value)) return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, entry]) => [key, translated(entry, dictionary)]),
  );
}

const prepared = new WeakSet<object>();

/** Changes the table, so that `en` returns its texts in the current language. */
export function inlineCopy<Table>(table: Table): Table {
  if (!isRecord(table) || !Object.hasOwn(table, 'en') || prepared.has(table)) return table;
  prepared.add(table);

  const english = table.en;
  const copies = new Map<UiLanguage, unknown>();
  Object.defineProperty(table, 'en', {
    enumerable: true,
    get() {
      const language = getUiLanguage();
      const dictionary = dictionaryOf(language);
      if (!dictionary) return english;
      if (!copies.has(language)) copies.set(language, translated(english, dictionary));
      return copies.get(language);
    },
  });
  return table;
}

/** Translates an English phrase that stands in the code. */
export const inlineText = (phrase: Phrase): string => phraseIn(dictionaryOf(getUiLanguage()), phrase);

export const inlineFmt = (phrase: Phrase, values: readonly unknown[]): string =>
  fillPlaceholders(inlineText(phrase), values);
