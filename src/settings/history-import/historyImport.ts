/*
 * Tells whether an import is still being worked on, waits for the user or has ended, and turns a
 * failed request into the translation key of its message.
 */
import type { HistoryImport } from '@/api/endpoints/account/historyImports';
import { isGone } from '@/api/request/apiError';
import type { TextKey } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';

export type { HistoryImport };

export const IMPORT_SOURCE_NAMES: ReadonlyMap<string, string> = new Map([
  ['chatgpt', 'ChatGPT'],
  ['claude', 'Claude'],
  ['gemini', 'Gemini'],
]);

export const EXPORT_PAGES = [
  { name: 'ChatGPT', address: 'https://chatgpt.com/#settings/DataControls' },
  { name: 'Claude', address: 'https://claude.ai/settings/data-privacy-controls' },
  { name: 'Gemini', address: 'https://takeout.google.com/' },
] as const;

export const HISTORY_IMPORT_ERRORS = [
  'file_too_large',
  'json_too_large',
  'invalid_export',
  'unsupported_export',
  'empty_export',
  'storage_quota',
  'import_expired',
] as const;

export const isInProgress = ({ state }: HistoryImport) => state === 'queued' || state === 'running';

/** "ready" isn't the end: the server has read the file, and the user may now start the import. */
export const hasEnded = (record: HistoryImport) => record.state !== 'ready' && !isInProgress(record);

export function importFailure(failure: unknown): TextKey {
  const { responseBody, status } = isRecord(failure) ? failure : {};
  const detail = isRecord(responseBody) ? responseBody.detail : null;
  // Only a listed code can become part of the key. An unknown `detail`, or one that isn't a
  // string, falls back to the status: 413 gives `file_too_large`, a gone status gives
  // `import_expired`, and anything else, such as a thrown value without these fields, gives
  // `generic`.
  const code = HISTORY_IMPORT_ERRORS.find((known) => known === detail);
  const codeOfStatus = status === 413 ? 'file_too_large' : isGone(status) ? 'import_expired' : 'generic';
  return `historyImport.errors.${code ?? codeOfStatus}`;
}
