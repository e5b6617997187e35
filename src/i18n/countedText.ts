import { groupedCount } from './numbers';

/** Replaces "{n}" by the number, and "{s}" by the English plural ending. */
export const countedText = (text: string, count: number): string =>
  text.replace('{n}', () => groupedCount(count)).replaceAll('{s}', count === 1 ? '' : 's');
