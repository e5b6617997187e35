import { createDownloadResumable } from 'expo-file-system/legacy';
import { folderOf } from './fileAddress';
import { makeFolder, moveFile, removeFile } from './fileSystem';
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

/** Puts a file of the device into a form. The system reads it while it is sent. */
export function appendFile(form: FormData, fieldName: string, { uri, name, mime }: FormFile) {
  const file: unknown = { uri, name, type: mime || 'application/octet-stream' };
  // The phone's forms take the address of a file where browsers want its content.
  form.append(fieldName, file as Blob);
}

export const uploadForm = (options: FormUpload): Promise<UploadAnswer> => sendForm(options);

/** Writes the body whatever the status. A download that breaks off leaves what was there before. */
export async function downloadFile(options: FileDownload): Promise<DownloadAnswer> {
  const { url, toUri, headers, onProgress, signal } = options;
  const unfinished = `${toUri}.download`;
  await makeFolder(folderOf(toUri));
  if (signal?.aborted) throw abortError();

  const task = createDownloadResumable(
    url,
    unfinished,
    { headers: { ...headers } },
    onProgress &&
      (({ totalBytesWritten, totalBytesExpectedToWrite }) =>
        onProgress(totalBytesWritten, totalBytesExpectedToWrite)),
  );
  // Also ends the task's events once it is done.
  const stop = () => {
    task.cancelAsync().catch(() => {});
  };
  signal?.addEventListener('abort', stop);
  try {
    const answer = await task.downloadAsync();
    if (!answer || signal?.aborted) throw abortError();
    await moveFile(unfinished, toUri);
    const named = Object.entries(answer.headers).map(([name, value]) => [name.toLowerCase(), value]);
    return { status: answer.status, headers: Object.fromEntries(named) };
  } catch (error) {
    await removeFile(unfinished).catch(() => {});
    throw error;
  } finally {
    signal?.removeEventListener('abort', stop);
    stop();
  }
}
