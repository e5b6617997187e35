/*
 * Turns the state of the automatic cleanup into translated text: the name of a period, a list of
 * what is or was deleted, and a note on the current setting. The note is built from the other two.
 */
import type { AutoCleanupState } from '@/api/endpoints/account/usage';
import { formatBytes } from '@/files/fileSize';
import type { TextKey, Translate } from '@/i18n/translation';

export type CleanupPreview = NonNullable<AutoCleanupState['preview']>;
/**
 * The part shared by a preview and the report of what was freed, so `countsText` can describe
 * either.
 */
type Counts = Pick<CleanupPreview, 'chats' | 'files' | 'bytes' | 'workspace'>;

export const DEFAULT_PERIODS = [30, 90, 365];

const PERIODS = new Map<number, TextKey>([
  [0, 'settings.autoCleanupOff'],
  [30, 'settings.autoCleanup30'],
  [90, 'settings.autoCleanup90'],
  [365, 'settings.autoCleanup365'],
]);

/** The server may offer other periods, which must never show as "Off". */
export function periodLabel(days: number, t: Translate): string {
  const key = PERIODS.get(days);
  return key ? t(key) : t('gifts.days', { count: days });
}

/**
 * Leaves out missing and zero counts: 2 chats, 0 files and 3 folders give two parts. With nothing
 * to count, the result is an empty string, which `cleanupNote` relies on.
 */
export const countsText = (counts: Counts | null | undefined, t: Translate): string =>
  [
    ['settings.autoCleanupChats', counts?.chats] as const,
    ['settings.autoCleanupFiles', counts?.files] as const,
    ['settings.autoCleanupFolders', counts?.workspace?.items] as const,
  ]
    .flatMap(([key, count]) => (count && count > 0 ? [t(key, { count })] : []))
    .join(t('settings.autoCleanupSep'));

export function cleanupNote({ days, freed }: AutoCleanupState, t: Translate): string {
  if (!days) return t('settings.autoCleanupHint');
  const items = countsText(freed, t);
  const size = formatBytes(freed?.bytes);
  // Bytes may have been freed without any countable items; then the size is named alone. With
  // neither, the empty string is filtered out below and no trailing space remains.
  const freedText = items
    ? t('settings.autoCleanupFreed', { items, size })
    : freed?.bytes
      ? t('settings.autoCleanupFreedSize', { size })
      : '';
  return [t('settings.autoCleanupOn', { period: periodLabel(days, t) }), freedText].filter(Boolean).join(' ');
}
