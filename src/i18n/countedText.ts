import { groupedCount } from './numbers';

/** Puts a number into "{n}"; "{s}" ends the words that have a plural. */
export const countedText = (text: string, count: number): string =>
  text.replace('{n}', () => groupedCount(count)).replaceAll('{s}', count === 1 ? '' : 's');
