/*
 * Brings a file with earlier conversations into the account. Uploading returns an import with an
 * id; that id is used to read its state and counts, and to commit it once it is ready. All three
 * calls return the same shape, so a caller can replace what it holds with the latest answer.
 */
import { path } from '@/api/request/callPaths';
import { answerOf, get, post } from '@/api/request/calls';
import { parseUploadWithErrorCode } from '@/api/uploads/uploadAnswers';
import { type LocalFile, uploadLocalFile } from '@/api/uploads/uploadLocalFile';
import { id, number, type Read, record, text } from '@/lib/readers';

const historyImport = record(
  { id },
  {
    /** "ready" (waits for the user's confirmation), "queued", "running", "completed", "partial" or "failed". */
    state: text,
    source: text,
    filename: text,
    conversation_count: number,
    message_count: number,
    imported_count: number,
    skipped_count: number,
  },
);
export type HistoryImport = Read<typeof historyImport>;

export const historyImportCalls = {
  // The upload doesn't take a reader itself, so `answerOf` applies `historyImport` to its result.
  uploadHistoryImport: (file: LocalFile, onPercent?: (percent: number) => void) =>
    answerOf(
      uploadLocalFile('/history-imports', file, {
        fieldName: 'file',
        onPercent,
        parse: parseUploadWithErrorCode,
      }),
      historyImport,
    ),
  getHistoryImport: (importId: string) => get(path`/history-imports/${importId}`, historyImport),
  commitHistoryImport: (importId: string) =>
    post(path`/history-imports/${importId}/commit`, undefined, historyImport),
};
