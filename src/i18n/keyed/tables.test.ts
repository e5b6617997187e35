import type { TextTable } from '../keyedLookup';
import { LANG_LABELS, type UiLanguage } from '../languages';
import { textsOf } from '../textsOf';
import { TRANSLATION_EN } from './en';

const allTextsOf = (table: TextTable, prefix = ''): [path: string, text: string][] =>
  Object.entries(table).flatMap(([key, entry]) =>
    typeof entry === 'string' ? [[prefix + key, entry] as const] : allTextsOf(entry, `${prefix}${key}.`),
  );

/** Parts that every translation must contain: placeholders, line breaks and numbers. */
const partsOf = (text: string) => text.replace(/(\d)[.,](?=\d{3})/g, '$1').match(/\{+\w+\}+|\d+|\n/g) ?? [];

/** Japanese, Korean and Vietnamese write digits where English has words such as "once" or "Monday". */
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

/**
 * Accents must be composed (NFC). Outer spaces must match the English text, because such texts are joined
 * with others.
 */
const isWhole = (language: UiLanguage, text: string, english: string) =>
  text.trim() !== '' &&
  text === text.normalize('NFC') &&
  (/^(zh|ja)/.test(language) ||
    (/^\s/.test(text) === /^\s/.test(english) && /\s$/.test(text) === /\s$/.test(english)));

// The Chinese notice has one line more, and the Chinese list of mail services contains numbers.
const OWN_WAY = new Set(['app.storeUpdateBody', 'auth.errDisposableEmail']);

const TWO_FORMS = new Set<string>(['en', 'es', 'pt-BR']);

const english = new Map(allTextsOf(TRANSLATION_EN));
const tables = LANG_LABELS.flatMap(([language]) => {
  const table = textsOf(language)?.table;
  return table ? [{ language, table }] : [];
});

test.each(tables)('every text in $language says what the English one does', ({ language, table }) => {
  const twinOf = (path: string) => {
    // A language without plural forms always names the number, so its text is compared with the English
    // plural.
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
    const faults = Object.entries(dictionary).filter(
      ([phrase, text]) =>
        text === phrase ||
        !isWhole(language, text, phrase) ||
        !saysTheSame(language, text.replaceAll('{s}', ''), phrase.replaceAll('{s}', '')),
    );
    expect(faults).toEqual([]);
  },
);
