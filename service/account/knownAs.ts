import type { Account } from './state';

/** People of the mainland leave out its calling code. */
const MAINLAND = /^1\d{10}$/;

/** Whether this, in small letters, is the user name or the phone number of the account. */
export const isKnownAs = ({ accountId, phone }: Account, typed: string) =>
  accountId.toLowerCase() === typed || phone === typed.replace(MAINLAND, '+86$&');
