import { isRecord } from '@/lib/isRecord';

/** The running reply takes no more messages: this one must wait for the next turn. */
export const QUEUE_NEXT_TURN = 'QUEUE_NEXT_TURN';
export const PHONE_VERIFICATION_REQUIRED = 'PHONE_VERIFICATION_REQUIRED';
export const AI_DATA_CONSENT_REQUIRED = 'AI_DATA_CONSENT_REQUIRED';
export const TIMED_OUT = 'TIMED_OUT';

/** The error of every failed request. Status 0: no answer came (timeout, abort or broken connection). */
export class ApiError extends Error {
  override name = 'ApiError';
  /** Decide by status and code, never by the message. */
  code: string | null;
  title: string | null;

  constructor(
    readonly status: number,
    message: string,
    /** Parsed JSON, or the text if the body wasn't JSON. */
    readonly responseBody?: unknown,
    public retryAfter?: number,
  ) {
    super(message);
    this.code = apiErrorCode(responseBody);
    this.title = titleOf(responseBody);
  }
}

export const isNotFound = (error: unknown): boolean => error instanceof ApiError && error.status === 404;

export const isGone = (status: unknown): status is 404 | 410 => status === 404 || status === 410;

export const isTemporaryStatus = (status: number) =>
  status === 0 || status === 408 || status === 429 || status >= 500;

export const isTemporaryFailure = (error: unknown): boolean =>
  isRecord(error) && typeof error.status === 'number' && isTemporaryStatus(error.status);

export function apiErrorCode(value: unknown): string | null {
  if (!isRecord(value)) return null;
  if (typeof value.code === 'string' && value.code) return value.code;
  if (isRecord(value.detail) && typeof value.detail.code === 'string') return value.detail.code;
  return value instanceof ApiError ? apiErrorCode(value.responseBody) : null;
}

export function apiErrorMessage(body: unknown): string | null {
  if (typeof body === 'string') return body || null;
  if (!isRecord(body)) return null;
  return typeof body.detail === 'string' ? body.detail || null : detailMessage(body);
}

/** Answers about voice calls explain the failure in `detail`: that text becomes the error's message. */
export function withVoiceCallError<E>(error: E): E {
  if (error instanceof ApiError) error.message = detailMessage(error.responseBody) ?? error.message;
  return error;
}

/** Answers about shares do the same, and `detail` may also tell when to try again. */
export function withShareError<E>(error: E): E {
  if (error instanceof ApiError) error.retryAfter ||= retryAfterOf(error.responseBody);
  return withVoiceCallError(error);
}

function detailOf(body: unknown): Record<string, unknown> {
  return isRecord(body) && isRecord(body.detail) ? body.detail : {};
}

export function failureDetail(failure: unknown, name: string): string {
  const value = detailOf(isRecord(failure) ? failure.responseBody : null)[name];
  return typeof value === 'string' ? value.trim() : '';
}

function detailMessage(body: unknown): string | null {
  const { message } = detailOf(body);
  return typeof message === 'string' && message ? message : null;
}

function titleOf(body: unknown): string | null {
  const { title } = detailOf(body);
  return typeof title === 'string' ? title : null;
}

function retryAfterOf(body: unknown): number | undefined {
  const seconds = Number(detailOf(body).retry_after);
  return seconds > 0 ? seconds : undefined;
}
