import { localeTag } from '@/lib/localeTag';
import type { UiLanguage } from './languages';

const kept = new Map<string, Intl.NumberFormat>();

export function numberFormatter(
  language: UiLanguage,
  // Without `useGrouping`, the language decides: Spanish writes "1500" but "12.500".
  { least = 0, most = 0, useGrouping }: { least?: number; most?: number; useGrouping?: false } = {},
): Intl.NumberFormat {
  const key = `${language} ${least} ${most} ${useGrouping}`;
  const options = { minimumFractionDigits: least, maximumFractionDigits: most, useGrouping };
  const formatter = kept.get(key) ?? new Intl.NumberFormat(localeTag(language), options);
  kept.set(key, formatter);
  return formatter;
}
