import { composeE164 } from '../phone/phoneNumbers';
import type { CodeWay } from '../rememberedSignIn';
import { isValidEmail } from '../signInRules';

/** What goes to the server for the account of a password sign-in: bare numbers get their calling code. */
export function accountToSend(typed: string, dial: string): string {
  const account = typed.trim();
  const isNumber = /^\d{5,15}$/.test(account);
  // The server knows mainland numbers without one.
  const isMainland = /^1\d{10}$/.test(account);
  return isNumber && !isMainland ? composeE164(dial, account) : account;
}

/** Where a code for this account could go; null for a name. */
export function codeWayOf(typed: string): CodeWay | null {
  const account = typed.trim();
  if (isValidEmail(account)) return 'email';
  return /^\+?\d{5,15}$/.test(account) ? 'phone' : null;
}
