import { composeE164, hasCallingCode, isPhoneNumber } from '../phone/phoneNumbers';
import type { CodeWay } from '../rememberedSignIn';
import { isValidEmail } from '../signInRules';

/** The server knows mainland numbers without their calling code. */
const MAINLAND = /^1\d{10}$/;
const AMERICAN = /^1(?:[2-9]\d\d){2}\d{4}$/;

/**
 * What may go to the server for the account of a password sign-in, the likelier first: numbers get their calling code.
 * "13105550102" is a number of the mainland, and one of Los Angeles.
 */
export function accountsToSend(typed: string, dial: string): readonly [string, ...string[]] {
  const account = typed.trim();
  if (!isPhoneNumber(account)) return [account];
  const number = composeE164(dial, account);
  const digits = account.normalize('NFKC').replace(/\D/g, '');
  if (hasCallingCode(account) || !MAINLAND.test(digits)) return [number];
  return dial === '1' && AMERICAN.test(digits) ? [digits, number] : [digits];
}

/** Where a code for this account could go; null for a name. */
export function codeWayOf(typed: string): CodeWay | null {
  if (isValidEmail(typed)) return 'email';
  return isPhoneNumber(typed) ? 'phone' : null;
}
