import type { MiddlewareHandler } from 'hono';
import { type ApiContext, type ApiEnv, refuse } from '../core/http';
import type { Service } from '../core/service';
import type { State } from '../features';
import { accountOfToken } from './sessions';
import type { Account } from './state';

/** Sets `c.var.account`. Each route decides whether it needs one. */
export const identify =
  (service: Service): MiddlewareHandler<ApiEnv> =>
  async (c, next) => {
    const [scheme, token] = (c.req.header('Authorization') ?? '').split(' ');
    c.set('account', scheme === 'Bearer' && token ? accountOfToken(service.state.account, token) : null);
    await next();
  };

export const signedIn = (c: ApiContext): Account => c.var.account ?? refuse(401, 'Not authenticated');

/** Pictures and players can't send headers, so media URLs carry the token in their query. */
export const signedInForMedia = (state: State, c: ApiContext): Account =>
  c.var.account ??
  accountOfToken(state.account, c.req.query('token') ?? '') ??
  refuse(401, 'Not authenticated');
