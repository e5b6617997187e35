import { type Failure, readFailure } from '@/lib/failure';
import { type TextKey, t } from './translation';

/** Some servers write codes in lower case, and some errors have a code as their message. */
const codeOf = ({ code, message }: Failure) => (code ?? message).toUpperCase();

const TEXT_KEYS_BY_CODE: ReadonlyMap<string, TextKey> = new Map([
  ['ATTACHMENT_UNSUPPORTED', 'errors.attachmentUnsupported'],
  ['ATTACHMENT_UNREADABLE', 'errors.attachmentUnreadable'],
  ['INSUFFICIENT_BALANCE', 'billing.limitReached'],
  ['STORAGE_QUOTA', 'billing.storageFullTitle'],
]);

const SIGNED_OUT = /session expired|not authenticated/i;
const DISCONNECTED = /network|timed out|timeout|failed to fetch|connection|socket|offline/i;

function generalTextKey(failure: Failure) {
  const { status, message } = failure;
  const code = codeOf(failure);
  if (status === 401 || code === 'UNAUTHENTICATED' || SIGNED_OUT.test(message)) return 'errors.session';
  if (status === 403 || code === 'ACCESS_DENIED') return 'errors.permission';
  if (status === 404) return 'errors.notFound';
  if (status === 0 || DISCONNECTED.test(message)) return 'errors.network';
  if ((status !== null && status >= 500) || code === 'SERVICE_UNAVAILABLE') return 'errors.service';
  return null;
}

export function userErrorMessage(failure: unknown, fallback?: string): string {
  const details = readFailure(failure);
  const key = TEXT_KEYS_BY_CODE.get(codeOf(details)) ?? generalTextKey(details);
  return key ? t(key) : (fallback ?? t('errors.generic'));
}

export const notSavedMessage = (failure: unknown): string =>
  t(readFailure(failure).status === 404 ? 'errors.notFound' : 'common.saveFailed');

const MAX_READABLE_LENGTH = 180;

const TECHNICAL_PATTERNS = [
  /^[a-z]+(?:_[a-z]+)+$/i,
  /\n {4}at /,
  /https?:\/\//i,
  /\/[\w.-]+\.(?:py|jsx?|tsx?):\d/,
  /\b(?:[45]\d\d|status\s*code)\b/i,
  /\{\s*"?(?:detail|error|message|code)"?\s*:/,
  /axioserror|aborterror|failed to fetch|network error|request (?:failed|timed out)|token refresh/i,
  /not authenticated|internal server error|traceback|exception|stack trace|econn|socket|grpc|ssl/i,
  /postgres|sqlstate|(?:undefined|null) is not|json parse|<!doctype/i,
];

/** Whether the message is meant for developers. */
export function looksTechnicalError(failure: unknown): boolean {
  const { message } = readFailure(failure);
  return message.length > MAX_READABLE_LENGTH || TECHNICAL_PATTERNS.some((pattern) => pattern.test(message));
}

/** Returns the server's own sentence if users can understand it, otherwise ours. */
export function sanitizeErrorText(failure: unknown, fallback?: string): string {
  const { message } = readFailure(failure);
  const readable = message && !attachmentErrorKind(failure) && !looksTechnicalError(failure);
  return readable ? message : userErrorMessage(failure, fallback);
}

export function attachmentErrorKind(failure: unknown) {
  const code = codeOf(readFailure(failure));
  if (code === 'ATTACHMENT_UNSUPPORTED') return 'attachment_unsupported';
  return code === 'ATTACHMENT_UNREADABLE' ? 'attachment_unreadable' : null;
}

export function modelErrorKind(failure: unknown) {
  const code = codeOf(readFailure(failure));
  if (code === 'MODEL_BUSY') return 'model_busy';
  return code === 'ACCOUNT_SWITCHED' ? 'account_switched' : null;
}

export const isStorageFull = (failure: unknown): boolean => codeOf(readFailure(failure)) === 'STORAGE_QUOTA';
