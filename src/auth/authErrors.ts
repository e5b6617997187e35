/*
 * Turns a failed request into a sentence for the user. The message is first reduced to a code;
 * wait codes then get a text with the remaining time, and known codes get their entry in TEXTS.
 * Whatever is left is searched for telltale words, and the caller's fallback comes last. The code
 * and the wait can also be read on their own, as useCodeSending does.
 */
import { type TextKey, t } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { isRecord } from '@/lib/isRecord';
import { MIN_PASSWORD } from './signInRules';

/** Some errors come as a sentence in place of a code. */
const CODES_BY_SENTENCE: ReadonlyMap<string, string> = new Map([
  ['Incorrect verification code', 'code_incorrect'],
  ['Incorrect or expired verification code', 'code_incorrect'],
  ['Verification code has expired, please get a new one', 'code_expired'],
  ['Please get a verification code first', 'code_missing'],
  ['Please wait a minute before requesting another code', 'resend_wait'],
  ['Invalid phone number', 'invalid_phone'],
  ['Invalid email', 'invalid_email'],
  ['Failed to send SMS code. Please try again later.', 'send_failed'],
  ['Failed to send verification code. Please try again later.', 'send_failed'],
  ['Invalid credentials', 'invalid_credentials'],
  ['Password must be at least 8 characters', 'password_too_short'],
  ['This email is not registered', 'account_not_found'],
]);

/**
 * Codes may share a text, as code_missing and code_expired do. The wait codes have no entry,
 * because friendlyAuthError answers them before this lookup.
 */
const TEXTS: ReadonlyMap<string, TextKey> = new Map([
  ['code_incorrect', 'auth.errBadCode'],
  ['code_expired', 'auth.errCodeExpired'],
  ['code_missing', 'auth.errCodeExpired'],
  ['invalid_phone', 'auth.errInvalidPhone'],
  ['invalid_email', 'auth.errInvalidEmail'],
  ['send_failed', 'auth.sendCodeFailed'],
  ['invalid_credentials', 'auth.errBadCredential'],
  ['password_too_short', 'auth.passwordTooShort'],
  ['account_not_found', 'auth.errAccountNotFound'],
  ['sms_region_unavailable', 'auth.errSmsRegion'],
  ['phone_not_registered', 'auth.errPhoneNotRegistered'],
  ['disposable_email', 'auth.errDisposableEmail'],
  ['virtual_phone', 'auth.errVirtualPhone'],
  ['account_suspended', 'auth.errAccountSuspended'],
  ['human_check_required', 'security.errors.human_check_required'],
  ['human_check_failed', 'security.errors.human_check_failed'],
  ['human_check_expired', 'security.errors.human_check_expired'],
  ['human_check_unavailable', 'security.errors.human_check_unavailable'],
  ['human_check_cancelled', 'security.errors.human_check_cancelled'],
]);

const WAIT_CODES = ['resend_wait', 'too_many_attempts'];
const DEFAULT_WAIT_S = 60;
const SHOW_MINUTES_FROM_S = 120;

/**
 * A message that isn't a listed sentence is returned unchanged, so the result can be any text.
 * Sentences match exactly, including case and full stop.
 */
export function authErrorCode(error: unknown): string {
  const { status, message } = readFailure(error);
  const code = CODES_BY_SENTENCE.get(message) ?? message;
  // Status 429 outranks the message: with 'Invalid email' it becomes too_many_attempts.
  // resend_wait is kept, because useCodeSending treats it as "too early" and not as a failure.
  return status === 429 && !WAIT_CODES.includes(code) ? 'too_many_attempts' : code;
}

/**
 * Rounds up, so that the wait shown is not shorter than the one given. A wait that is missing,
 * zero, negative or not a number becomes 60.
 */
export function retryAfterSeconds(error: unknown): number {
  const wait = isRecord(error) && typeof error.retryAfter === 'number' ? error.retryAfter : 0;
  return wait > 0 ? Math.ceil(wait) : DEFAULT_WAIT_S;
}

export function friendlyAuthError(error: unknown, fallback: string): string {
  const { status, message } = readFailure(error);
  if (!message) return fallback;
  const code = authErrorCode(error);
  if (WAIT_CODES.includes(code)) return waitText(retryAfterSeconds(error));
  const key = TEXTS.get(code);
  if (key) return t(key, { min: MIN_PASSWORD });
  return textForUnknownCode(message.toLowerCase(), status ?? 0) ?? fallback;
}

/**
 * 119 is still shown in seconds, 120 becomes 2 minutes and 121 becomes 3.
 */
const waitText = (seconds: number) =>
  seconds >= SHOW_MINUTES_FROM_S
    ? t('auth.errWaitMinutes', { minutes: Math.ceil(seconds / 60) })
    : t('auth.errWait', { seconds });

/**
 * Expects the message in lower case, as the patterns are. Null makes the caller use its fallback.
 */
function textForUnknownCode(message: string, status: number): string | null {
  if (/network error|could not reach/.test(message)) return t('auth.errNetwork');
  // Has to precede the search for credentials: a 503 with "Invalid password store" would otherwise
  // blame the user's password.
  if (status >= 500) return null;
  // "invalid" alone is too vague and needs one of the two nouns beside it. The 401 below is sought
  // in the message, not in the status.
  const refusesCredentials = message.includes('invalid') && /password|credential/.test(message);
  return refusesCredentials || /401|unauthorized/.test(message) ? t('auth.errBadCredential') : null;
}
