import type { TextTable } from '../keyedLookup';
import { LANG_LABELS, type UiLanguage } from '../languages';
import { textsOf } from '../textsOf';
import { TRANSLATION_EN } from './en';

const allTextsOf = (table: TextTable, prefix = ''): [path: string, text: string][] =>
  Object.entries(table).flatMap(([key, entry]) =>
    typeof entry === 'string' ? [[prefix + key, entry] as const] : allTextsOf(entry, `${prefix}${key}.`),
  );

/** What has to survive a translation: placeholders, line breaks and numbers, in any order. */
const partsOf = (text: string) => text.replace(/(\d)[.,](?=\d{3})/g, '$1').match(/\{+\w+\}+|\d+|\n/g) ?? [];

/** Some write a digit where English has a word: "once", "a week", "two days", and Vietnamese "Monday". */
function saysTheSame(language: UiLanguage, text: string, english: string) {
  const more: string[] = [...partsOf(text)];
  const missing = partsOf(english).filter((part) => {
    const at = more.indexOf(part);
    if (at >= 0) more.splice(at, 1);
    return at < 0;
  });
  const isWord = (part: string) => /^(ja|ko|vi)$/.test(language) && /^\d$/.test(part);
  return missing.length === 0 && more.every(isWord);
}

/** A letter with its accent is one sign; texts that are joined keep the spaces at their ends, where there are any. */
const isWhole = (language: UiLanguage, text: string, english: string) =>
  text.trim() !== '' &&
  text === text.normalize('NFC') &&
  (/^(zh|ja)/.test(language) ||
    (/^\s/.test(text) === /^\s/.test(english) && /\s$/.test(text) === /\s$/.test(english)));

// One notice has a line more in Chinese, and one names the mail services of the country, of which some are numbers.
const OWN_WAY = new Set(['app.storeUpdateBody', 'auth.errDisposableEmail']);

const TWO_FORMS = new Set<string>(['en', 'es', 'pt-BR']);

const english = new Map(allTextsOf(TRANSLATION_EN));
const tables = LANG_LABELS.flatMap(([language]) => {
  const table = textsOf(language)?.table;
  return table ? [{ language, table }] : [];
});

test.each(tables)('every text in $language says what the English one does', ({ language, table }) => {
  const twinOf = (path: string) => {
    // One form for every number says the number, where English may say "once".
    const plural = TWO_FORMS.has(language) ? undefined : english.get(`${path}_plural`);
    return plural ?? english.get(path) ?? '';
  };

  const faults = allTextsOf(table).filter(
    ([path, text]) =>
      !isWhole(language, text, twinOf(path)) ||
      /[{}]/.test(text.replace(/\{\{\w+\}\}|\{\w+\}/g, '')) ||
      (!OWN_WAY.has(path) && !saysTheSame(language, text, twinOf(path))),
  );
  expect(faults).toEqual([]);
});

const dictionaries = LANG_LABELS.flatMap(([language]) => {
  const dictionary = textsOf(language)?.phrases;
  return dictionary ? [{ language, dictionary }] : [];
});

test.each(dictionaries)(
  'every phrase in $language says what the English one does',
  ({ language, dictionary }) => {
    // What stands for the English plural is left out where nouns have none.
    const faults = Object.entries(dictionary).filter(
      ([phrase, text]) =>
        text === phrase ||
        !isWhole(language, text, phrase) ||
        !saysTheSame(language, text.replaceAll('{s}', ''), phrase.replaceAll('{s}', '')),
    );
    expect(faults).toEqual([]);
  },
);
