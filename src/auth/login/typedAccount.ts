import { composeE164, hasCallingCode, isPhoneNumber } from '../phone/phoneNumbers';
import type { CodeWay } from '../rememberedSignIn';
import { isValidEmail } from '../signInRules';

/** The server stores Chinese numbers without their calling code. */
const MAINLAND = /^1\d{10}$/;
const AMERICAN = /^1(?:[2-9]\d\d){2}\d{4}$/;

/**
 * The account names to try for a password sign-in, likeliest first. "13105550102" can be a number in China or
 * in Los Angeles.
 */
export function accountsToSend(typed: string, dial: string): readonly [string, ...string[]] {
  const account = typed.trim();
  if (!isPhoneNumber(account)) return [account];
  const number = composeE164(dial, account);
  const digits = account.normalize('NFKC').replace(/\D/g, '');
  if (hasCallingCode(account) || !MAINLAND.test(digits)) return [number];
  return dial === '1' && AMERICAN.test(digits) ? [digits, number] : [digits];
}

export function codeWayOf(typed: string): CodeWay | null {
  if (isValidEmail(typed)) return 'email';
  return isPhoneNumber(typed) ? 'phone' : null;
}
