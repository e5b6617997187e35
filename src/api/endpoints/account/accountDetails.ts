/*
 * Requests for the signed-in user's own account: profile, username, security details, contact
 * changes, the phone gate and the password. Most calls pair an address with a reader, and the
 * `Read` types are what callers get back. A contact change is a small sequence in which the answer
 * to the start carries the id that verifying and resending need. Profile answers are also compared
 * with the expected owner. Setting a password is the one call here that replaces the session's
 * tokens, so it also guards against an account switch while it runs.
 */
import { ApiError } from '@/api/request/apiError';
import { path } from '@/api/request/callPaths';
import { type CallOptions, get, post, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { retryOnce, sendOrFind } from '@/api/request/lostAnswers';
import { adoptTokens, whileTokensChange } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { readUser, type User } from '@/api/session/user';
import { isRecord } from '@/lib/isRecord';
import {
  anything,
  either,
  flag,
  id,
  list,
  number,
  oneOf,
  orNull,
  type Read,
  record,
  text,
} from '@/lib/readers';
import { sendCode } from './signIn';

const PROFILE_TIMEOUT_MS = 75_000;

const accountSecurity = record(
  {},
  {
    account_id: text,
    username: text,
    phone: text,
    email: text,
    phone_masked: text,
    email_masked: text,
    has_password: flag,
    social_providers: list(text),
    verification_methods: list(text),
    /** Calling codes (without "+") whose numbers can't be added. */
    closed_dials: list(text),
  },
);
export type AccountSecurityInfo = Read<typeof accountSecurity>;

export const contactChange = record(
  { id },
  {
    kind: oneOf('phone', 'email'),
    /**
     * "current": the user confirms their identity; "new": the user enters the code sent to the new contact;
     * "complete": the contact is changed.
     */
    stage: oneOf('current', 'new', 'complete'),
    method: text,
    destination: text,
    delivery_error: text,
    /** Seconds. */
    resend_after: number,
    security: accountSecurity,
    free_credits: record({}, { state: text, credits: number, trial: anything }),
  },
);
export type ContactChange = Read<typeof contactChange>;

const phoneGate = record(
  {},
  {
    required: flag,
    /** "first_use": ask only when an action needs a phone number. */
    ask: text,
    skippable: flag,
    email_required: flag,
    /** "virtual_phone": the account's number is a virtual one, which isn't accepted. */
    reason: text,
    trial: anything,
    credits: either(number, text),
    country: text,
    closed_dials: list(text),
    sms_unavailable_dials: list(text),
  },
);
export type PhoneGateState = Read<typeof phoneGate>;

const newTokens = orNull(record({ access_token: text, refresh_token: text }));

/**
 * Accepts an answer only if `success` is exactly true and the user in it is the request's owner.
 * With `ownerId` "ana", a profile of "ben" throws, so it can't be shown or stored as ana's. A
 * missing `ownerId` matches no user id and throws too.
 */
function readOwnProfile(answer: unknown, ownerId: string | null | undefined): User {
  const user = isRecord(answer) && answer.success === true ? readUser(answer.user) : null;
  if (!user || user.id !== ownerId) throw new ApiError(0, 'Invalid profile response');
  return user;
}

/**
 * Uses the first identifier that isn't empty: `||` also passes over "", which `??` would keep. A
 * user without `account_id` signs in by email, and one without either by phone.
 */
const signInForTokens = (user: User, password: string) =>
  post(
    '/login-with-password',
    { account: user.account_id || user.email || user.phone, password },
    newTokens,
    { anonymous: true },
  );

type PasswordOptions = CallOptions & { pushToken?: string | null };

export const accountCalls = {
  /** Fails without `ownerId`. */
  getProfile: async (opts: CallOptions) =>
    readOwnProfile(await get('/me/profile', anything, opts), opts.ownerId),
  /** `image` is a data: URI; "" removes the picture. */
  setupProfile: async (name: string | undefined, image: string | undefined, opts: CallOptions) =>
    readOwnProfile(
      await retryOnce(() =>
        post('/me/profile', { name, image }, anything, { ...opts, timeoutMs: PROFILE_TIMEOUT_MS }),
      ),
      opts.ownerId,
    ),
  // Only sends the request. Nothing here clears the session on this device.
  deleteAccount: (opts?: CallOptions) => remove('/me/account', anything, opts),
  setUsername: (username: string, opts?: CallOptions) =>
    retryOnce(() => post('/me/username', { username }, orNull(accountSecurity), opts)),

  getAccountSecurity: (opts?: CallOptions) => get('/me/account-security', accountSecurity, opts),
  startContactChange: (
    kind: 'email' | 'phone',
    value: string,
    method: string,
    language: string,
    opts?: CallOptions,
  ) => sendCode('/me/contact-change', { kind, value, method, language }, contactChange, opts),
  // The answer has the same shape as that of the start, so callers read `stage` again to learn
  // whether another code is due or the change is complete.
  verifyContactChange: (
    changeId: string,
    code: string,
    password: string,
    language: string,
    opts?: CallOptions,
  ) => post(path`/me/contact-change/${changeId}/verify`, { code, password, language }, contactChange, opts),
  resendContactChange: (changeId: string, language: string, opts?: CallOptions) =>
    sendCode(path`/me/contact-change/${changeId}/resend`, { language }, contactChange, opts),

  // The timeout stands after the spread, so it wins over a `timeoutMs` in `opts`.
  getPhoneGate: (opts?: CallOptions) =>
    get('/me/phone-gate', phoneGate, { ...opts, timeoutMs: SHORT_TIMEOUT_MS }),
  skipPhoneGate: (dial: string, opts?: CallOptions) => post('/me/phone-gate/skip', { dial }, anything, opts),

  /** The server signs out all other devices and returns new tokens for this one. */
  async setPassword(newPassword: string, oldPassword?: string | null, opts: PasswordOptions = {}) {
    // The push token belongs in the body, so it is split off from the options that go to the
    // request.
    const { pushToken, ...callOptions } = opts;
    // Owner and user are read before the first wait. They describe the account whose password
    // changes, even if somebody else signs in meanwhile.
    const ownerId = callOptions.ownerId ?? session.getUserId();
    const user = session.getUser();
    // An empty old password is sent as null. A null push token becomes undefined, which JSON
    // leaves out of the body.
    const body = {
      new_password: newPassword,
      old_password: oldPassword || null,
      push_token: pushToken ?? undefined,
    };
    await whileTokensChange(async () => {
      const tokens = await sendOrFind(
        () => post('/me/password', body, newTokens, callOptions),
        // If the answer was lost, signing in with the new password shows whether the server accepted it.
        async () => user && signInForTokens(user, newPassword),
      );
      // The account may have changed during the request. If ana's password was being set and ben
      // is signed in now, her new tokens are dropped; adopting them would put her tokens into his
      // session. The call still resolves then, as it does when there are no tokens.
      if (tokens && ownerId && session.getUserId() === ownerId) {
        await adoptTokens(tokens.access_token, tokens.refresh_token);
      }
    });
  },
};
