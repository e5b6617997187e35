/*
 * Checks that plain, fixed and counted numbers follow the separators of the current language.
 */
import { countedText } from './countedText';
import type { UiLanguage } from './languages';
import { fixedNumber, formatNumber } from './numbers';
import { applyLanguage } from './translation';

// The language is shared module state, so it goes back to English after each case.
afterEach(() => applyLanguage('en'));

test.each<[UiLanguage, string[]]>([
  ['en', ['12,345.5', '1024.0', '1 file', '12,000 files']],
  ['pt-BR', ['12.345,5', '1024,0', '1 file', '12.000 files']],
])('numbers in %s', (language, expected) => {
  applyLanguage(language);
  const counts = [1, 12_000].map((count) => countedText('{n} file{s}', count));
  // 12,345.46 is rounded to one decimal, while 1024 gets a padded zero and no thousands separator.
  expect([formatNumber(12_345.46, 1), fixedNumber(1024, 1), ...counts]).toEqual(expected);
});
