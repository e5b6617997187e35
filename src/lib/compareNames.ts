import { localeTag } from './localeTag';

const collators = new Map<string, Intl.Collator>();

/** As people count and read: 2 before 10, capitals and accents make no difference. */
export function compareNames(one: string, other: string, language = ''): number {
  // Making one takes longer than sorting a list with it.
  const collator =
    collators.get(language) ??
    new Intl.Collator(localeTag(language) || undefined, { numeric: true, sensitivity: 'base' });
  collators.set(language, collator);
  return collator.compare(one, other);
}

/** For names that are the same to people: always one order. */
export const compareCodes = (one: string, other: string): number => (one < other ? -1 : Number(one > other));
