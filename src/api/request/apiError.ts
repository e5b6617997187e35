import { isRecord } from '@/lib/isRecord';

export const QUEUE_NEXT_TURN = 'QUEUE_NEXT_TURN';
export const PHONE_VERIFICATION_REQUIRED = 'PHONE_VERIFICATION_REQUIRED';
export const AI_DATA_CONSENT_REQUIRED = 'AI_DATA_CONSENT_REQUIRED';
/** Ours: nobody answered in the time that the call had. */
export const TIMED_OUT = 'TIMED_OUT';

/** What every failed server call fails with. Status 0: no answer came (time-out, cancel, broken connection). */
export class ApiError extends Error {
  override name = 'ApiError';
  /** Machine code of the answer. Screens decide by status and code, never by the message of a status 0. */
  code: string | null;
  title: string | null;

  constructor(
    readonly status: number,
    message: string,
    /** The parsed answer, or its text when it was not JSON. */
    readonly responseBody?: unknown,
    /** Seconds the server asks us to wait. */
    public retryAfter?: number,
  ) {
    super(message);
    this.code = apiErrorCode(responseBody);
    this.title = titleOf(responseBody);
  }
}

/** Whatever was asked for isn't there: another device was faster, or an earlier answer got lost. */
export const isNotFound = (error: unknown): boolean => error instanceof ApiError && error.status === 404;

/** The server has it no more: 410 when its time was over. */
export const isGone = (status: unknown): status is 404 | 410 => status === 404 || status === 410;

/** Whether another try may help: no answer, a time-out, too many calls or a server in trouble. */
export const mayPass = (status: number) => status === 0 || status === 408 || status === 429 || status >= 500;

/** The same of what a call or a download has failed with. */
export const isPassing = (error: unknown): boolean =>
  isRecord(error) && typeof error.status === 'number' && mayPass(error.status);

/** The code of an answer body or of an error. */
export function apiErrorCode(value: unknown): string | null {
  if (!isRecord(value)) return null;
  if (typeof value.code === 'string' && value.code) return value.code;
  if (isRecord(value.detail) && typeof value.detail.code === 'string') return value.detail.code;
  return value instanceof ApiError ? apiErrorCode(value.responseBody) : null;
}

/** What the answer tells the user, if it says anything. */
export function apiErrorMessage(body: unknown): string | null {
  if (typeof body === 'string') return body || null;
  if (!isRecord(body)) return null;
  return typeof body.detail === 'string' ? body.detail || null : detailMessage(body);
}

/** Fills in what the viewers of shared chats and files read from the answer. */
export function withShareError<E>(error: E): E {
  if (!(error instanceof ApiError)) return error;
  withVoiceCallError(error);
  error.title ||= titleOf(error.responseBody);
  error.retryAfter ||= waitOf(error.responseBody);
  return error;
}

export function withVoiceCallError<E>(error: E): E {
  if (!(error instanceof ApiError)) return error;
  error.code ||= apiErrorCode(error.responseBody);
  error.message = detailMessage(error.responseBody) ?? error.message;
  return error;
}

function detailOf(body: unknown): Record<string, unknown> {
  return isRecord(body) && isRecord(body.detail) ? body.detail : {};
}

/** A text among what the answer of the server tells of a failure; "" without one. */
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

function waitOf(body: unknown): number | undefined {
  const seconds = Number(detailOf(body).retry_after);
  return seconds > 0 ? seconds : undefined;
}
