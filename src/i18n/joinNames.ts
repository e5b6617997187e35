import { inLine } from '@/lib/lineOrder';

/** Names one after the other, as people of a language list them. */
export const joinNames = (names: readonly string[], language: string): string =>
  names.map(inLine).join(/^(zh|ja)/.test(language) ? '、' : ', ');
