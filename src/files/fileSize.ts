const KB = 1024;
const MB = KB * KB;

/** "" for an unknown size. */
export function humanSize(bytes: number | null | undefined): string {
  if (bytes === null || bytes === undefined) return '';
  if (bytes < KB) return `${bytes} B`;
  if (bytes < MB) return `${Math.round(bytes / KB)} KB`;
  return `${(Math.round((bytes / MB) * 10) / 10).toFixed(1)} MB`;
}

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB'];

/** For sizes that may be very large, as those of folders. `partial`: there is more that was not counted. */
export function storageSize(bytes: number | null | undefined, partial = false): string {
  if (typeof bytes !== 'number' || !Number.isFinite(bytes)) return '';
  let value = Math.max(0, bytes);
  let unit = 0;
  for (; value >= KB && unit < UNITS.length - 1; unit += 1) value /= KB;
  const decimals = unit < 2 || value >= 100 ? 0 : 1;
  return `${value.toFixed(decimals)} ${UNITS[unit]}${partial ? '+' : ''}`;
}
