import { createDownloadResumable } from 'expo-file-system/legacy';
import { folderOf } from './fileAddress';
import { fileInfo, makeFolder, moveFile, removeFile } from './fileSystem';
import {
  abortError,
  type DownloadAnswer,
  type FileDownload,
  type FormFile,
  type FormUpload,
  sendForm,
  type UploadAnswer,
} from './formTransfer';

export type { UploadAnswer };

const REAL_TYPE = /^[\w.+-]+\/[\w.+*-]+(?:$|;)/;

export function appendFile(form: FormData, fieldName: string, { uri, name, mime }: FormFile) {
  // Android refuses to send a file with a malformed type.
  const file: unknown = { uri, name, type: REAL_TYPE.test(mime) ? mime : 'application/octet-stream' };
  // React Native's `FormData` takes an object with a URI in place of a Blob.
  form.append(fieldName, file as Blob);
}

type Part = { fieldName: string; name?: unknown; headers: Readonly<Record<string, string>> };

const quoted = (name: string) => `"${name.replace(/["\r\n]/g, encodeURIComponent)}"`;

/** React Native percent-encodes file names, and the server would store the encoded names. */
function withPlainNames(form: FormData): FormData {
  const phoneForm = form as FormData & { getParts(): Part[] };
  const parts = phoneForm.getParts().map((part) => {
    if (typeof part.name !== 'string') return part;
    const named = `form-data; name=${quoted(part.fieldName)}; filename=${quoted(part.name)}`;
    return { ...part, headers: { ...part.headers, 'content-disposition': named } };
  });
  phoneForm.getParts = () => parts;
  return form;
}

export const uploadForm = ({ form, ...options }: FormUpload): Promise<UploadAnswer> =>
  sendForm({ ...options, form: withPlainNames(form) });

const CONTINUED = 206;

/** Also saves the body of an error response. If the connection breaks, an existing file stays unchanged. */
export async function downloadFile(options: FileDownload): Promise<DownloadAnswer> {
  const { url, toUri, headers, onProgress, signal, continues } = options;
  const unfinished = `${toUri}.download`;
  await makeFolder(folderOf(toUri));
  const begun = continues ? await fileInfo(unfinished) : null;
  const begunBytes = begun?.exists ? begun.size : 0;
  if (signal?.aborted) throw abortError();

  const task = createDownloadResumable(
    url,
    unfinished,
    { headers: { ...headers } },
    onProgress &&
      (({ totalBytesWritten, totalBytesExpectedToWrite }) =>
        onProgress(totalBytesWritten, totalBytesExpectedToWrite)),
    begunBytes ? String(begunBytes) : undefined,
  );
  // Also called after success, to remove the task's event listeners.
  const stop = () => {
    task.cancelAsync().catch(() => {});
  };
  signal?.addEventListener('abort', stop);
  try {
    const answer = await task.downloadAsync();
    if (!answer || signal?.aborted) throw abortError();
    if (begunBytes && answer.status !== CONTINUED) {
      // A status other than 206 means that the server didn't continue the download, so the download starts
      // again.
      await removeFile(unfinished);
      return await downloadFile(options);
    }
    await moveFile(unfinished, toUri);
    const named = Object.entries(answer.headers).map(([name, value]) => [name.toLowerCase(), value]);
    return { status: answer.status, headers: Object.fromEntries(named) };
  } catch (error) {
    if (!continues || signal?.aborted) await removeFile(unfinished).catch(() => {});
    throw error;
  } finally {
    signal?.removeEventListener('abort', stop);
    stop();
  }
}
