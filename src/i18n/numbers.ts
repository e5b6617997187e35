import { numberFormatter } from './numberFormatter';
import { getUiLanguage } from './translation';

/** "1,234.5", with at most `decimals` decimals. */
export const formatNumber = (value: number, decimals = 0): string =>
  numberFormatter(getUiLanguage(), { maxDecimals: decimals }).format(value);

/** "1234.50". Always writes all decimals, so that a growing number doesn't jump. */
export const fixedNumber = (value: number, decimals: number): string =>
  numberFormatter(getUiLanguage(), {
    minDecimals: decimals,
    maxDecimals: decimals,
    useGrouping: false,
  }).format(value);

/** "1,234". */
export const groupedCount = (count: number): string => formatNumber(Math.max(0, count));
