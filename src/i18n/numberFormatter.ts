/*
 * Builds number formatters and keeps them in a module-wide map, so that repeated calls with the
 * same language and options get the same instance.
 */
import { localeTag } from '@/lib/localeTag';
import type { UiLanguage } from './languages';

const formatters = new Map<string, Intl.NumberFormat>();

export function numberFormatter(
  language: UiLanguage,
  // Without `useGrouping`, the language decides: Spanish writes "1500" but "12.500".
  {
    minDecimals = 0,
    maxDecimals = 0,
    useGrouping,
  }: { minDecimals?: number; maxDecimals?: number; useGrouping?: false } = {},
): Intl.NumberFormat {
  // All three options belong in the key, or a caller could get a formatter with other decimals.
  const key = `${language} ${minDecimals} ${maxDecimals} ${useGrouping}`;
  // Intl throws a RangeError if the minimum exceeds the maximum, so a caller that raises
  // `minDecimals` must pass `maxDecimals` too.
  const options = { minimumFractionDigits: minDecimals, maximumFractionDigits: maxDecimals, useGrouping };
  const formatter = formatters.get(key) ?? new Intl.NumberFormat(localeTag(language), options);
  formatters.set(key, formatter);
  return formatter;
}
