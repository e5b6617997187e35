import { numberFormatter } from './numberFormatter';
import { getUiLanguage } from './translation';

/** "1,234.5", or "1.234,5": with so many decimals at most. */
export const writtenNumber = (value: number, decimals = 0): string =>
  numberFormatter(getUiLanguage(), { most: decimals }).format(value);

/** "1234.50": with all its decimals, for what stands before a unit or grows. */
export const fixedNumber = (value: number, decimals: number): string =>
  numberFormatter(getUiLanguage(), { least: decimals, most: decimals, useGrouping: false }).format(value);

/** How many there are of something. */
export const groupedCount = (count: number): string => writtenNumber(Math.max(0, count));
