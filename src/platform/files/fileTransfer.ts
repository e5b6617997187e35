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

const VALID_MIME_TYPE = /^[\w.+-]+\/[\w.+*-]+(?:$|;)/;

export function appendFile(form: FormData, fieldName: string, { uri, name, mime }: FormFile) {
  // Android refuses to send a file with a malformed type.
  const file: unknown = { uri, name, type: VALID_MIME_TYPE.test(mime) ? mime : 'application/octet-stream' };
  // React Native's `FormData` takes an object with a URI in place of a Blob.
  form.append(fieldName, file as Blob);
}

type Part = { fieldName: string; name?: unknown; headers: Readonly<Record<string, string>> };

const quoteName = (name: string) => `"${name.replace(/["\r\n]/g, encodeURIComponent)}"`;

/** React Native percent-encodes file names, and the server would store the encoded names. */
function withPlainNames(form: FormData): FormData {
  const phoneForm = form as FormData & { getParts(): Part[] };
  const parts = phoneForm.getParts().map((part) => {
    if (typeof part.name !== 'string') return part;
    const disposition = `form-data; name=${quoteName(part.fieldName)}; filename=${quoteName(part.name)}`;
    return { ...part, headers: { ...part.headers, 'content-disposition': disposition } };
  });
  phoneForm.getParts = () => parts;
  return form;
}

export const uploadForm = ({ form, ...options }: FormUpload): Promise<UploadAnswer> =>
  sendForm({ ...options, form: withPlainNames(form) });

const PARTIAL_CONTENT = 206;

/** Also saves the body of an error response. If the connection breaks, an existing file stays unchanged. */
export async function downloadFile(options: FileDownload): Promise<DownloadAnswer> {
  const { url, toUri, headers, onProgress, signal, resumes } = options;
  const partialUri = `${toUri}.download`;
  await makeFolder(folderOf(toUri));
  const partialFile = resumes ? await fileInfo(partialUri) : null;
  const partialBytes = partialFile?.exists ? partialFile.size : 0;
  if (signal?.aborted) throw abortError();

  const task = createDownloadResumable(
    url,
    partialUri,
    { headers: { ...headers } },
    onProgress &&
      (({ totalBytesWritten, totalBytesExpectedToWrite }) =>
        onProgress(totalBytesWritten, totalBytesExpectedToWrite)),
    partialBytes ? String(partialBytes) : undefined,
  );
  // Also called after success, to remove the task's event listeners.
  const stop = () => {
    task.cancelAsync().catch(() => {});
  };
  signal?.addEventListener('abort', stop);
  try {
    const answer = await task.downloadAsync();
    if (!answer || signal?.aborted) throw abortError();
    if (partialBytes && answer.status !== PARTIAL_CONTENT) {
      // A status other than 206 means that the server didn't continue the download, so the download starts
      // again.
      await removeFile(partialUri);
      return await downloadFile(options);
    }
    await moveFile(partialUri, toUri);
    const lowerCaseHeaders = Object.entries(answer.headers).map(([name, value]) => [
      name.toLowerCase(),
      value,
    ]);
    return { status: answer.status, headers: Object.fromEntries(lowerCaseHeaders) };
  } catch (error) {
    if (!resumes || signal?.aborted) await removeFile(partialUri).catch(() => {});
    throw error;
  } finally {
    signal?.removeEventListener('abort', stop);
    stop();
  }
}
