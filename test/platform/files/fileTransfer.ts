import { request as httpRequest, type IncomingMessage } from 'node:http';
import type * as Device from '@/platform/files/fileTransfer';
import { abortError, type FormFile, type TransferProgress } from '@/platform/files/formTransfer';
import { fileBytes, fileInfo, putFileBytes, removeFile } from './fileSystem';

export type { UploadAnswer } from '@/platform/files/fileTransfer';

const PIECE = 64 * 1024;

type Call = {
  method: string;
  url: string;
  headers: Readonly<Record<string, string>>;
  body?: Uint8Array;
  onSent?: TransferProgress;
  onReceived?: TransferProgress;
  signal?: AbortSignal;
  /** The received part is appended here, also when the transfer breaks off. */
  pieces?: Buffer[];
};

const headersOf = (answer: IncomingMessage): Record<string, string> =>
  Object.fromEntries(Object.entries(answer.headers).map(([name, value]) => [name, String(value)]));

/** Transfers piece by piece, so that a test sees the progress and can interrupt it. */
const transfer = ({
  method,
  url,
  headers,
  body = new Uint8Array(),
  onSent,
  onReceived,
  signal,
  pieces = [],
}: Call) =>
  new Promise<{ status: number; headers: Record<string, string>; body: Buffer }>((resolve, reject) => {
    if (signal?.aborted) throw abortError();
    const call = httpRequest(url, {
      method,
      headers: { ...headers, 'Content-Length': body.length },
      agent: false,
    });
    const stop = () => call.destroy(abortError());
    signal?.addEventListener('abort', stop);
    call.on('close', () => signal?.removeEventListener('abort', stop));
    call.on('error', reject);
    call.on('response', async (answer) => {
      const total = Number(answer.headers['content-length'] ?? -1);
      let received = 0;
      try {
        for await (const piece of answer) {
          pieces.push(piece);
          received += piece.length;
          onReceived?.(received, total);
        }
        resolve({ status: answer.statusCode ?? 0, headers: headersOf(answer), body: Buffer.concat(pieces) });
      } catch (error) {
        reject(signal?.aborted ? abortError() : error);
      }
    });
    const sendFrom = (start: number) => {
      if (call.destroyed) return;
      if (start >= body.length) {
        call.end();
        return;
      }
      const end = Math.min(start + PIECE, body.length);
      call.write(body.subarray(start, end), () => {
        onSent?.(end, body.length);
        sendFrom(end);
      });
    };
    sendFrom(0);
  });

const filesOf = new WeakMap<FormData, { fieldName: string; file: FormFile }[]>();

export const appendFile: typeof Device.appendFile = (form, fieldName, file) => {
  filesOf.set(form, [...(filesOf.get(form) ?? []), { fieldName, file }]);
};

export const uploadForm: typeof Device.uploadForm = async ({ url, form, headers, onProgress, signal }) => {
  for (const { fieldName, file } of filesOf.get(form) ?? []) {
    form.append(fieldName, new Blob([new Uint8Array(fileBytes(file.uri))], { type: file.mime }), file.name);
  }
  filesOf.delete(form);
  const encoded = new Response(form);
  const answer = await transfer({
    method: 'POST',
    url,
    headers: { ...headers, 'Content-Type': encoded.headers.get('content-type') ?? '' },
    body: new Uint8Array(await encoded.arrayBuffer()),
    onSent: onProgress,
    signal,
  });
  return { ...answer, body: answer.body.toString('utf8') };
};

export const downloadFile: typeof Device.downloadFile = async ({
  url,
  toUri,
  headers,
  onProgress,
  signal,
  resumes,
}) => {
  const unfinished = `${toUri}.download`;
  const isBegun = resumes && (await fileInfo(unfinished)).exists;
  const pieces = isBegun ? [Buffer.from(fileBytes(unfinished))] : [];
  const range = pieces.map(({ length }) => ['Range', `bytes=${length}-`]);
  try {
    const answer = await transfer({
      method: 'GET',
      url,
      headers: { ...headers, ...Object.fromEntries(range) },
      onReceived: onProgress,
      signal,
      pieces,
    });
    await putFileBytes(toUri, answer.body);
    await removeFile(unfinished);
    return { status: answer.status, headers: answer.headers };
  } catch (error) {
    if (resumes && !signal?.aborted) await putFileBytes(unfinished, Buffer.concat(pieces));
    throw error;
  }
};
