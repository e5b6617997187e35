import type { Account } from './state';

/** Mainland numbers may be typed without the country code. */
const MAINLAND = /^1\d{10}$/;

/** Whether the lower-case text is the account's user name or phone number. */
export const isKnownAs = ({ username: accountId, phone }: Account, typed: string) =>
  accountId.toLowerCase() === typed || phone === typed.replace(MAINLAND, '+86$&');
