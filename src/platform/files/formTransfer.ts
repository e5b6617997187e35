export type UploadAnswer = {
  status: number;
  /** Names are in lower case. */
  headers: Readonly<Record<string, string>>;
  body: string;
};

export type TransferProgress = (bytes: number, total: number) => void;

export type FormUpload = {
  url: string;
  form: FormData;
  headers?: Readonly<Record<string, string>>;
  onProgress?: TransferProgress;
  signal?: AbortSignal;
};

export type FormFile = { uri: string; name: string; mime: string };

export type FileDownload = {
  url: string;
  toUri: string;
  headers?: Readonly<Record<string, string>>;
  /** `total` is -1 when the server doesn't send the length. */
  onProgress?: TransferProgress;
  signal?: AbortSignal;
  /** Continues an interrupted download where it stopped, even after an app restart. Ignored in browsers. */
  resumes?: boolean;
};

export type DownloadAnswer = Omit<UploadAnswer, 'body'>;

export const abortError = () => Object.assign(new Error('Aborted'), { name: 'AbortError' });

const readHeaders = (lines: string): Record<string, string> =>
  Object.fromEntries(
    lines.split(/\r?\n/).flatMap((line) => {
      const colon = line.indexOf(':');
      return colon > 0 ? [[line.slice(0, colon).trim().toLowerCase(), line.slice(colon + 1).trim()]] : [];
    }),
  );

/** Uses XMLHttpRequest, because `fetch` reports no upload progress. */
export const sendForm = ({
  url,
  form,
  headers = {},
  onProgress,
  signal,
}: FormUpload): Promise<UploadAnswer> =>
  new Promise((resolve, reject) => {
    if (signal?.aborted) throw abortError();
    const request = new XMLHttpRequest();
    const stop = () => request.abort();
    request.open('POST', url);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    if (onProgress) request.upload.onprogress = ({ loaded, total }) => onProgress(loaded, total);
    request.onload = () =>
      resolve({
        status: request.status,
        headers: readHeaders(request.getAllResponseHeaders() ?? ''),
        body: request.responseText,
      });
    request.onerror = () => reject(new Error('Network request failed'));
    request.ontimeout = () => reject(new Error('Network request timed out'));
    request.onabort = () => reject(abortError());
    request.onloadend = () => signal?.removeEventListener('abort', stop);
    signal?.addEventListener('abort', stop);
    request.send(form);
  });
