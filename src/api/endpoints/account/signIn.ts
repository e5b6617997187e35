/*
 * Signs an account in, requests the codes that some sign-ins need, and signs out on this device.
 * Each sign-in posts its credentials without a session, and the session then takes over the user
 * and both tokens from the answer. Calls built on `withReferral` wait for the pending referral
 * code before they post; it is cleared only once a sign-in has succeeded.
 */
import { get, post, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import type { RequestOptions } from '@/api/request/request';
import { markAuthValid } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { readUser } from '@/api/session/user';
import { clearPendingReferral, pendingReferralCode } from '@/auth/pendingReferral';
import { anything, list, orNull, type Read, type Reader, record, text } from '@/lib/readers';
import { withHumanToken } from './humanCheck';

const LOGOUT_TIMEOUT_MS = 8000;
const anonymous = { anonymous: true };

const user = (value: unknown) => readUser(value) ?? undefined;
const signedIn = record({ user, access_token: text, refresh_token: text });
/** Servers for development return the code, which the form then fills in. */
const sentCode = orNull(record({}, { dev_code: text }));

const region = record(
  {},
  {
    country: text,
    network_country: text,
    /** Calling codes, without "+", that can't receive text messages. */
    sms_unavailable_dials: list(text),
    /** Calling codes, without "+", that can't sign up. */
    closed_dials: list(text),
  },
);
export type ClientRegion = Read<typeof region>;

async function requestSession(address: string, body: unknown) {
  const answer = await post(address, body, signedIn, anonymous);
  // If the device is full, the sign-in can't be stored and lasts until the app ends.
  await session.setAuth(answer.user, answer.access_token, answer.refresh_token).catch(() => {});
  // Reached only after the server accepted the sign-in and the session has dealt with the new
  // tokens, even if storing them failed.
  markAuthValid();
  return answer;
}

async function signInAndUseReferral(address: string, body: unknown) {
  const answer = await requestSession(address, body);
  // A failed sign-in throws before this line, so after a mistyped code the referral is still there
  // for the next attempt.
  clearPendingReferral();
  return answer;
}

export async function withReferral<Body extends object>(
  body: Body,
): Promise<Body & { referral_code?: string }> {
  const code = await pendingReferralCode();
  // With a pending code "r", `{ token }` becomes `{ token, referral_code: 'r' }`; without one, the
  // same body object is returned.
  return code ? { ...body, referral_code: code } : body;
}

export const sendCode = <T>(
  address: string,
  body: object,
  answer: Reader<T>,
  options?: RequestOptions,
): Promise<T> =>
  withHumanToken((token) => post(address, token ? { ...body, human_token: token } : body, answer, options));

export const signInCalls = {
  login: (account: string, password: string) =>
    signInAndUseReferral('/login-with-password', { account, password }),
  loginWithGoogle: async (token: string) => signInAndUseReferral('/login', await withReferral({ token })),
  loginWithWeChat: async (code: string) =>
    signInAndUseReferral('/login-wechat', await withReferral({ code })),
  loginWithPhone: async (phone: string, code: string) =>
    signInAndUseReferral('/login-phone', await withReferral({ phone, verification_code: code })),
  loginWithEmailCode: async (email: string, code: string) =>
    signInAndUseReferral('/login-email', await withReferral({ email, verification_code: code })),
  // A successful reset also signs the user in, but leaves a pending referral code in place.
  resetPassword: (email: string, password: string, code: string) =>
    requestSession('/reset-password', { email, password, verification_code: code }),

  sendVerificationCode: (email: string, language: string) =>
    sendCode('/send-verification-code', { email, language }, sentCode, anonymous),
  sendPhoneCode: (phone: string, language: string) =>
    sendCode('/send-verification-code', { phone, language, email_first: true }, sentCode, anonymous),
  clientRegion: (locale = '') =>
    get('/client-region', region, {
      anonymous: true,
      timeoutMs: SHORT_TIMEOUT_MS,
      headers: locale ? { 'X-Device-Locale': locale } : {},
    }),

  /** Signs out on this device even if the server doesn't answer, but never ends a sign-in made meanwhile. */
  async logout(pushToken?: string | null): Promise<void> {
    // Read before the request, because the check at the end needs the token that this logout
    // started with.
    const token = session.getRefreshToken();
    try {
      const body = { refresh_token: token, ...(pushToken && { push_token: pushToken }) };
      if (token)
        await post('/auth/logout', body, anything, { anonymous: true, timeoutMs: LOGOUT_TIMEOUT_MS });
    } finally {
      // A different token means that the session changed while the request was running, for up to
      // 8 seconds, so it is kept. There is no `catch`: a failed request still rejects, but after
      // the session was cleared.
      if (session.getRefreshToken() === token) await session.clear();
    }
  },
};
