import { ApiError, apiErrorMessage } from '@/api/request/apiError';
import { isRecord } from '@/lib/isRecord';

/** Reads the answer of an upload, or fails with what it says. */
export type UploadParser = (status: number, text: string) => unknown;

/** The JSON value of an answer; text that is none stays as it is. */
export function parsedBody(text: string): unknown {
  if (!text) return null;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

const isSuccess = (status: number) => status >= 200 && status < 300;
const plainMessage = (status: number) => `Upload failed (${status})`;

export const parseUploadResponse: UploadParser = (status, text) => {
  const body = parsedBody(text);
  if (isSuccess(status)) return body;
  throw new ApiError(status, apiErrorMessage(body) ?? plainMessage(status));
};

/** Screens of voice calls read more of the answer: it goes with the error. */
export const parseVoiceCallUpload: UploadParser = (status, text) => {
  const body = parsedBody(text);
  if (isSuccess(status)) return body;
  throw new ApiError(status, (isRecord(body) && apiErrorMessage(body)) || plainMessage(status), body);
};
