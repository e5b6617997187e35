/*
 * Signs users in by password, email code, phone code, Google or WeChat, and handles password
 * reset, token renewal and sign-out. Each way in finds an account, or for email and WeChat makes
 * one, and ends in signInAnswer, which starts a session and returns its tokens with the user
 * record. Refusals throw, so no session starts after one.
 */
import { Hono } from 'hono';
import { type ApiContext, type ApiEnv, type Fields, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { DEV_CODE, sendCode, takeCode } from './codes';
import { CLOSED_DIALS, hasDial, isEmail, isPhone, SMS_UNAVAILABLE_DIALS } from './dials';
import { requireHuman } from './humanCheck';
import { isKnownAs } from './knownAs';
import { newAccount } from './newAccount';
import { hashPassword, isPassword } from './passwords';
import { endAllSessions, endSession, renewSession, startSession } from './sessions';
import type { Account } from './state';
import { userRecord } from './userRecord';

/**
 * The refusal in the reset route spells this number out, so the two have to change together.
 */
export const MIN_PASSWORD = 8;

/** Accepted in place of tokens from Google and WeChat. */
const TEST_TOKENS = { google: 'test-google-token', wechat: 'test-wechat-code' } as const;

/**
 * Inside this function, state is only the account part of the service's state.
 */
export function signInRoutes({ state: { account: state, push } }: Service) {
  const routes = new Hono<ApiEnv>();

  const signInAnswer = (account: Account) => ({
    user: userRecord(account),
    ...startSession(state, account),
  });

  // Makes the account but starts no session; that is left to signInAnswer. An empty referral code
  // is stored as null.
  const signUp = (c: ApiContext, given: Partial<Account>, body: Fields) => {
    const account = newAccount({ ...given, referredBy: textOf(body.referral_code) || null });
    // Leaves languageChosen false, as the header isn't a choice the user made in the preferences.
    account.preferences.language = c.req.header('X-Language') ?? account.preferences.language;
    state.accounts.push(account);
    return account;
  };

  // Lower-cased here, so the lookups by email can compare exactly.
  const emailOf = (value: unknown) => {
    const email = textOf(value).trim().toLowerCase();
    return isEmail(email) ? email : refuse(400, 'Invalid email');
  };

  const phoneOf = (value: unknown) => {
    const phone = textOf(value).trim();
    return isPhone(phone) ? phone : refuse(400, 'Invalid phone number');
  };

  routes.post('/send-verification-code', async (c) => {
    const body = await readBody(c);
    const phone = textOf(body.phone);
    // Comes before the phone checks, so without a passed human check the answer doesn't tell
    // whether a number is registered.
    requireHuman(state, body.human_token);
    if (phone) {
      if (hasDial(phoneOf(phone), SMS_UNAVAILABLE_DIALS)) return refuse(400, 'sms_region_unavailable');
      // Only email codes can lead to a new account, so a number that no account has gets no code.
      if (!state.accounts.some((one) => one.phone === phone)) return refuse(400, 'phone_not_registered');
    }
    // A phone number wins if the body has both.
    sendCode(state, phone || emailOf(body.email));
    return c.json({ success: true, dev_code: DEV_CODE });
  });

  routes.post('/login-with-password', async (c) => {
    const body = await readBody(c);
    const name = textOf(body.account).trim().toLowerCase();
    // The name is lower-cased because stored emails are, and isKnownAs expects it. The guard lets
    // an empty name match no account.
    const account = state.accounts.find((one) => name && (one.email === name || isKnownAs(one, name)));
    // An unknown account, one without a password and a wrong password all get the same answer,
    // which doesn't reveal which it was.
    if (!account?.password || !isPassword(textOf(body.password), account.password)) {
      return refuse(401, 'Invalid credentials');
    }
    return c.json(signInAnswer(account));
  });

  routes.post('/login-email', async (c) => {
    const body = await readBody(c);
    const email = emailOf(body.email);
    // The result isn't used, so a wrong code can stop the request only by throwing. It has to
    // stand before the lookup, which may create an account.
    takeCode(state, email, textOf(body.verification_code).trim());
    return c.json(
      signInAnswer(state.accounts.find((one) => one.email === email) ?? signUp(c, { email }, body)),
    );
  });

  routes.post('/login-phone', async (c) => {
    const body = await readBody(c);
    const phone = phoneOf(body.phone);
    takeCode(state, phone, textOf(body.verification_code).trim());
    const account = state.accounts.find((one) => one.phone === phone);
    // Unlike the email route, this never signs anybody up.
    return c.json(signInAnswer(account ?? refuse(400, 'phone_not_registered')));
  });

  routes.post('/login', async (c) => {
    if ((await readBody(c)).token !== TEST_TOKENS.google) return refuse(400, 'google_login_unavailable');
    // Takes the first account linked to Google; with none, sign-in is refused.
    const account = state.accounts.find((one) => one.socialProviders.includes('google'));
    return c.json(signInAnswer(account ?? refuse(400, 'google_login_unavailable')));
  });

  routes.post('/login-wechat', async (c) => {
    const body = await readBody(c);
    if (body.code !== TEST_TOKENS.wechat) return refuse(400, 'wechat_login_unavailable');
    const account = state.accounts.find((one) => one.socialProviders.includes('wechat'));
    // The new account lists wechat as a provider, so the next sign-in finds it instead of making
    // another.
    return c.json(signInAnswer(account ?? signUp(c, { socialProviders: ['wechat'] }, body)));
  });

  routes.post('/reset-password', async (c) => {
    const body = await readBody(c);
    const email = emailOf(body.email);
    const password = textOf(body.password);
    // A short password or an unknown address is refused before the code is looked at, so the user
    // can correct it and send the same code again.
    if (password.length < MIN_PASSWORD) return refuse(400, 'Password must be at least 8 characters');
    const account =
      state.accounts.find((one) => one.email === email) ?? refuse(404, 'This email is not registered');
    takeCode(state, email, textOf(body.verification_code).trim());
    account.password = hashPassword(password);
    // Ends the sessions opened with the old password. The answer below then starts the only one
    // left, so the order matters.
    endAllSessions(state, account.id);
    return c.json(signInAnswer(account));
  });

  routes.post('/auth/refresh', async (c) => {
    // Needs no access token, which has usually expired by the time a client renews.
    const pair = renewSession(state, textOf((await readBody(c)).refresh_token));
    return c.json(pair ?? refuse(401, 'Invalid refresh token'));
  });

  routes.post('/auth/logout', async (c) => {
    const body = await readBody(c);
    // The refresh token alone names the session, so signing out also works after the access token
    // has expired.
    endSession(state, textOf(body.refresh_token));
    // Stops push messages to this device, whichever account its token was registered for.
    push.tokens = push.tokens.filter((one) => one.token !== body.push_token);
    // Deletes the cookies that open small apps, so that the browser's next user has none.
    c.header('Clear-Site-Data', '"cookies"');
    return c.json({ success: true });
  });

  // Open to callers who aren't signed in, as the sign-in form needs it.
  routes.get('/client-region', (c) =>
    c.json({
      country: 'US',
      // An empty country hides sign-in methods that need outside services.
      network_country: '',
      sms_unavailable_dials: SMS_UNAVAILABLE_DIALS,
      closed_dials: CLOSED_DIALS,
    }),
  );

  return routes;
}
