import { numberFormatter } from './numberFormatter';
import { getUiLanguage } from './translation';

export const writtenNumber = (value: number, decimals = 0): string =>
  numberFormatter(getUiLanguage(), { most: decimals }).format(value);

/** "1234.50". Always writes all decimals, so that a growing number doesn't jump. */
export const fixedNumber = (value: number, decimals: number): string =>
  numberFormatter(getUiLanguage(), { least: decimals, most: decimals, useGrouping: false }).format(value);

export const groupedCount = (count: number): string => writtenNumber(Math.max(0, count));
