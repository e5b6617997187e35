/*
 * Shows how an account can be reached and verified, and changes its password or user name or
 * deletes it. Each route starts from the signed-in account. A new password also ends the account's
 * sessions, so that answer carries fresh tokens for the caller.
 */
import { Hono } from 'hono';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { deleteAccount } from './deleteAccount';
import { CLOSED_DIALS } from './dials';
import { hashPassword, isPassword } from './passwords';
import { endAllSessions, startSession } from './sessions';
import { signedIn } from './signedIn';
import { MIN_PASSWORD } from './signIn';
import type { Account } from './state';

export const masked = (contact: string) =>
  contact.includes('@')
    ? contact.replace(/^(.).*@/, '$1***@')
    : `${contact.slice(0, 3)}****${contact.slice(-4)}`;

export const securityRecord = (account: Account) => ({
  account_id: account.username,
  username: account.username,
  phone: account.phone,
  email: account.email,
  phone_masked: account.phone && masked(account.phone),
  email_masked: account.email && masked(account.email),
  has_password: account.password !== null,
  social_providers: account.socialProviders,
  verification_methods: [
    ...(account.phone ? ['phone'] : []),
    ...(account.email ? ['email'] : []),
    ...(account.password ? ['password'] : []),
  ],
  closed_dials: CLOSED_DIALS,
});

/** Look-alike user names give the same result. */
const lookOf = (name: string) =>
  name.toLowerCase().replaceAll('0', 'o').replace(/[1i]/g, 'l').replaceAll('rn', 'm');

export function securityRoutes(service: Service) {
  const { state } = service;
  const routes = new Hono<ApiEnv>();

  routes.get('/me/account-security', (c) => c.json(securityRecord(signedIn(c))));

  routes.post('/me/password', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const password = textOf(body.new_password);
    // An account without a password, such as one made by email code, sets its first one without
    // this check.
    if (account.password && !isPassword(textOf(body.old_password), account.password)) {
      return refuse(400, '原密码不正确');
    }
    if (password.length < MIN_PASSWORD) return refuse(400, 'password_short');
    account.password = hashPassword(password);
    // Has to come before startSession below, or the caller's new session would be ended with the
    // old ones.
    endAllSessions(state.account, account.id);
    // The account's other devices lose their push messages too; only the token sent with this
    // request stays.
    state.push.tokens = state.push.tokens.filter(
      (one) => one.accountId !== account.id || one.token === body.push_token,
    );
    return c.json({ success: true, ...startSession(state.account, account) });
  });

  routes.post('/me/username', async (c) => {
    const account = signedIn(c);
    const name = textOf((await readBody(c)).username).trim();
    // Six to 32 characters, starting with a letter. Without an @ or a leading digit or plus, a
    // name can't be mistaken for an email address or phone number at sign-in.
    if (!/^[a-z][\w-]{5,31}$/i.test(name)) return refuse(400, 'username_invalid');
    // 'Anna_01' and 'anna_ol' both come out as 'anna_ol', so the second is taken. The caller's own
    // account is left out, which lets users change just the capitals of their name.
    const isTaken = state.account.accounts.some(
      (one) => one !== account && lookOf(one.username) === lookOf(name),
    );
    if (isTaken) return refuse(400, '该账号名已被使用');
    account.username = name;
    return c.json({ username: name, account_id: name });
  });

  routes.delete('/me/account', (c) => {
    deleteAccount(service, signedIn(c));
    return c.json({ success: true });
  });

  return routes;
}
