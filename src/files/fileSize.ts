import { fixedNumber } from '@/i18n/numbers';

const KB = 1024;
const MB = KB * KB;

/** For files in messages and posts. */
export function humanSize(bytes: number | null | undefined): string {
  if (bytes === null || bytes === undefined) return '';
  if (bytes < KB) return `${bytes} B`;
  if (bytes < MB) return `${Math.round(bytes / KB)} KB`;
  return `${fixedNumber(bytes / MB, 1)} MB`;
}

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB'];

/** `unit` is an index of `UNITS`. */
function scaleBytes(bytes: number): { value: number; unit: number } {
  let value = bytes;
  let unit = 0;
  for (; value >= KB && unit < UNITS.length - 1; unit += 1) value /= KB;
  return { value, unit };
}

/** For the storage overview: unlike `humanSize`, never empty. */
export function formatBytes(bytes: unknown): string {
  const { value, unit } = scaleBytes(Math.max(0, Number(bytes) || 0));
  return `${fixedNumber(value, unit > 0 && value < 10 ? 1 : 0)} ${UNITS[unit]}`;
}

/** For files on computers and in archives. `partial` adds a "+", because not everything was counted. */
export function storageSize(bytes: number | null | undefined, partial = false): string {
  if (typeof bytes !== 'number' || !Number.isFinite(bytes)) return '';
  const { value, unit } = scaleBytes(Math.max(0, bytes));
  const decimals = unit < 2 || value >= 100 ? 0 : 1;
  return `${fixedNumber(value, decimals)} ${UNITS[unit]}${partial ? '+' : ''}`;
}
