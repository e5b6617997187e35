import { formatNumber } from './numbers';

const inUnits = (count: number, unit: number, decimals: 0 | 1) => formatNumber(count / unit, decimals);

/** "12.3k" or "1.2万". Empty for 0. */
export function formatStars(stars: unknown, language: string): string {
  const count = typeof stars === 'number' && Number.isFinite(stars) ? stars : 0;
  if (!count) return '';
  if (language.startsWith('zh')) {
    if (count < 10_000) return formatNumber(count);
    return `${inUnits(count, 10_000, count < 1_000_000 ? 1 : 0)}${language === 'zh-TW' ? '萬' : '万'}`;
  }
  if (count < 1000) return String(count);
  if (count < 1_000_000) return `${inUnits(count, 1000, count < 100_000 ? 1 : 0)}k`;
  return `${inUnits(count, 1_000_000, 1)}M`;
}
