import { ApiError, apiErrorMessage } from '@/api/request/apiError';
import { parsedBody } from '@/api/request/parsedBody';
import { isRecord } from '@/lib/isRecord';

export type UploadParser = (status: number, text: string) => unknown;

const isSuccess = (status: number) => status >= 200 && status < 300;
const fallbackMessage = (status: number) => `Upload failed (${status})`;

export const parseUploadResponse: UploadParser = (status, text) => {
  const body = parsedBody(text);
  if (isSuccess(status)) return body;
  throw new ApiError(status, apiErrorMessage(body) ?? fallbackMessage(status));
};

/** For servers that explain failures by a code. An error page that isn't JSON is never shown as message. */
export const parseUploadWithErrorCode: UploadParser = (status, text) => {
  const body = parsedBody(text);
  if (isSuccess(status)) return body;
  throw new ApiError(status, (isRecord(body) && apiErrorMessage(body)) || fallbackMessage(status), body);
};
