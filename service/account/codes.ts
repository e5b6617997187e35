/*
 * Remembers when a code was last requested for an address and accepts a code only against such a
 * record. sendCode replaces the address's record, and takeCode removes it after success.
 */
import { refuse } from '../core/http';
import { MINUTE } from '../core/time';
import type { AccountState } from './state';

/** No message is sent: this is the code for everybody, and answers tell the app. */
export const DEV_CODE = '123456';
export const RESEND_SECONDS = 60;
const CODE_LIFE_MS = 10 * MINUTE;

/**
 * Rounds up, so 59.2 seconds left count as 60. Zero or less means that the wait is over.
 */
export const secondsToWait = (sentAt: number) =>
  Math.ceil((sentAt + RESEND_SECONDS * 1000 - Date.now()) / 1000);

export function sendCode(state: AccountState, address: string) {
  // An address without a record counts as sent in 1970, so it never waits.
  const wait = secondsToWait(state.codes.find((one) => one.address === address)?.sentAt ?? 0);
  if (wait > 0) {
    refuse(429, 'Please wait a minute before requesting another code', { 'Retry-After': String(wait) });
  }
  state.codes = [...state.codes.filter((one) => one.address !== address), { address, sentAt: Date.now() }];
}

/** Each code works once. */
export function takeCode(state: AccountState, address: string, code: string) {
  const sent = state.codes.find((one) => one.address === address);
  if (!sent) return refuse(400, 'Please get a verification code first');
  if (Date.now() > sent.sentAt + CODE_LIFE_MS) {
    return refuse(400, 'Verification code has expired, please get a new one');
  }
  if (code !== DEV_CODE) return refuse(400, 'Incorrect verification code');
  state.codes = state.codes.filter((one) => one !== sent);
}
