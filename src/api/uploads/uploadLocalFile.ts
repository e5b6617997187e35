/*
 * Sends a local file with optional text fields as a form, leaving retries, account checks and
 * answer parsing to `upload`.
 */
import { url } from '@/api/origins/apiAddress';
import { appendFile, uploadForm } from '@/platform/files/fileTransfer';
import { type UploadOptions, upload } from './uploadRetries';
import type { TransferSession } from './uploadWatch';

export type LocalFile = { uri: string; name: string; mime: string };

export const uploadLocalFile = (
  path: string,
  file: LocalFile,
  {
    fieldName,
    fields = {},
    session = 'foreground',
    ...options
  }: UploadOptions & {
    fieldName: string;
    fields?: Readonly<Record<string, string>>;
    session?: TransferSession;
  },
): Promise<unknown> =>
  upload(path, session, options, (transfer) => {
    // Built inside the callback, which runs once per transfer, so a repeat after a 401 or a
    // stalled background start gets a fresh form.
    const form = new FormData();
    for (const [name, value] of Object.entries(fields)) form.append(name, value);
    appendFile(form, fieldName, file);
    return uploadForm({ url: url(path), form, ...transfer });
  });
