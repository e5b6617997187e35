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

/** Puts a file of the device into a form. The system reads it while it is sent. */
export function appendFile(form: FormData, fieldName: string, { uri, name, mime }: FormFile) {
  // The system sends no file of a type that it can't read.
  const file: unknown = { uri, name, type: REAL_TYPE.test(mime) ? mime : 'application/octet-stream' };
  // The phone's forms take the address of a file where browsers want its content.
  form.append(fieldName, file as Blob);
}

type Part = { fieldName: string; name?: unknown; headers: Readonly<Record<string, string>> };

const quoted = (name: string) => `"${name.replace(/["\r\n]/g, encodeURIComponent)}"`;

/** The phone's forms would send names percent-encoded, and servers keep them so. Browsers send them as they are. */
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

/** Writes the body whatever the status. A download that breaks off leaves what was there before. */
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
  // Also ends the task's events once it is done.
  const stop = () => {
    task.cancelAsync().catch(() => {});
  };
  signal?.addEventListener('abort', stop);
  try {
    const answer = await task.downloadAsync();
    if (!answer || signal?.aborted) throw abortError();
    if (begunBytes && answer.status !== CONTINUED) {
      // Something else stands behind the beginning now.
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
