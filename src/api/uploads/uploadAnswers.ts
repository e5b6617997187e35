import { ApiError, apiErrorMessage } from '@/api/request/apiError';
import { parsedBody } from '@/api/request/parsedBody';
import { isRecord } from '@/lib/isRecord';

/** Reads the answer of an upload, or fails with what it says. */
export type UploadParser = (status: number, text: string) => unknown;

const isSuccess = (status: number) => status >= 200 && status < 300;
const plainMessage = (status: number) => `Upload failed (${status})`;

export const parseUploadResponse: UploadParser = (status, text) => {
  const body = parsedBody(text);
  if (isSuccess(status)) return body;
  throw new ApiError(status, apiErrorMessage(body) ?? plainMessage(status));
};

/** For screens that read more of the answer, as the code of a refusal: it goes with the error. */
export const parseExplainedUpload: UploadParser = (status, text) => {
  const body = parsedBody(text);
  if (isSuccess(status)) return body;
  throw new ApiError(status, (isRecord(body) && apiErrorMessage(body)) || plainMessage(status), body);
};
