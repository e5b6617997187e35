import { Hono } from 'hono';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { isPassword } from './passwords';
import { endSession, renewSession, startSession } from './sessions';
import type { Account } from './state';
import { userRecord } from './userRecord';

export function signInRoutes({ state }: Service) {
  const routes = new Hono<ApiEnv>();
  const signInAnswer = (account: Account) => ({
    user: userRecord(account),
    ...startSession(state.account, account),
  });

  routes.post('/login-with-password', async (c) => {
    const body = await readBody(c);
    const name = textOf(body.account).trim();
    const account = state.account.accounts.find(
      (one) => name && [one.email, one.phone, one.accountId].includes(name),
    );
    if (!account?.password || !isPassword(textOf(body.password), account.password)) {
      return refuse(401, 'Invalid credentials');
    }
    return c.json(signInAnswer(account));
  });

  routes.post('/auth/refresh', async (c) => {
    const pair = renewSession(state.account, textOf((await readBody(c)).refresh_token));
    return c.json(pair ?? refuse(401, 'Invalid refresh token'));
  });

  routes.post('/auth/logout', async (c) => {
    endSession(state.account, textOf((await readBody(c)).refresh_token));
    return c.json({ success: true });
  });

  return routes;
}
