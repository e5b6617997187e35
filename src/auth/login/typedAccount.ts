import { composeE164, hasCallingCode, isPhoneNumber } from '../phone/phoneNumbers';
import type { ContactKind } from '../rememberedSignIn';
import { isValidEmail } from '../signInRules';

/** The server stores Chinese numbers without their calling code. */
const CHINESE_MOBILE = /^1\d{10}$/;
const AMERICAN_NUMBER = /^1(?:[2-9]\d\d){2}\d{4}$/;

/**
 * The account names to try for a password sign-in, likeliest first. "13105550102" can be a number in China or
 * in Los Angeles. `dial` is the calling code that the user has selected.
 */
export function accountsToSend(typed: string, dial: string): readonly [string, ...string[]] {
  const account = typed.trim();
  if (!isPhoneNumber(account)) return [account];
  const number = composeE164(dial, account);
  const digits = account.normalize('NFKC').replace(/\D/g, '');
  if (hasCallingCode(account) || !CHINESE_MOBILE.test(digits)) return [number];
  return dial === '1' && AMERICAN_NUMBER.test(digits) ? [digits, number] : [digits];
}

export function contactKindOf(typed: string): ContactKind | null {
  if (isValidEmail(typed)) return 'email';
  return isPhoneNumber(typed) ? 'phone' : null;
}
