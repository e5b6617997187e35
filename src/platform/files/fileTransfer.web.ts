import { headersOf } from '../network/streamedText';
import { readContent, writeContent } from './browserFiles';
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

/** Files can only be read asynchronously, so they join their form right before the upload. */
const filesToAppend = new WeakMap<FormData, { fieldName: string; file: FormFile }[]>();

export function appendFile(form: FormData, fieldName: string, file: FormFile) {
  filesToAppend.set(form, [...(filesToAppend.get(form) ?? []), { fieldName, file }]);
}

export async function uploadForm(options: FormUpload): Promise<UploadAnswer> {
  const { form } = options;
  const files = filesToAppend.get(form) ?? [];
  filesToAppend.delete(form);
  for (const { fieldName, file } of files) {
    const content = await readContent(file.uri);
    form.append(fieldName, new Blob([content], { type: file.mime }), file.name);
  }
  return sendForm(options);
}

export async function downloadFile(options: FileDownload): Promise<DownloadAnswer> {
  const { url, toUri, headers, onProgress, signal } = options;
  const answer = await fetch(url, { headers, signal });
  const total = Number(answer.headers.get('content-length') ?? -1);
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  let receivedBytes = 0;
  const reader = answer.body?.getReader();
  for (let next = await reader?.read(); next?.value; next = await reader?.read()) {
    pieces.push(next.value);
    receivedBytes += next.value.length;
    onProgress?.(receivedBytes, total);
  }
  if (signal?.aborted) throw abortError();
  await writeContent(toUri, new Blob(pieces, { type: answer.headers.get('content-type') ?? '' }));
  return { status: answer.status, headers: headersOf(answer.headers) };
}
