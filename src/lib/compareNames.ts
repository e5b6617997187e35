import { localeTag } from './localeTag';

const collators = new Map<string, Intl.Collator>();

/** Sorts 2 before 10, and ignores case and accents. */
export function compareNames(a: string, b: string, language = ''): number {
  // Cached, because creating a collator takes longer than sorting a list with it.
  const collator =
    collators.get(language) ??
    new Intl.Collator(localeTag(language) || undefined, { numeric: true, sensitivity: 'base' });
  collators.set(language, collator);
  return collator.compare(a, b);
}

/** Breaks ties between names that `compareNames` treats as equal. */
export const compareCodeUnits = (a: string, b: string): number => (a < b ? -1 : Number(a > b));
