/*
 * Gives clients the call settings and the call socket, and offers a route that changes how calls
 * behave. Both sets of routes share the service's calls object, so a switched flag shows in the
 * next config request.
 */
import { Hono } from 'hono';
import { accountOfToken } from '../account/sessions';
import { signedIn } from '../account/signedIn';
import { roleIn } from '../chats/access';
import { type ApiEnv, isRecord, readBody } from '../core/http';
import type { Service } from '../core/service';
import { callSocket } from './callSocket';

export function callRoutes(service: Service) {
  const { state, calls, upgradeWebSocket } = service;
  const routes = new Hono<ApiEnv>();

  routes.get('/voice-call/config', (c) => {
    signedIn(c);
    return c.json(calls.config);
  });

  routes.get(
    '/voice-call/ws',
    upgradeWebSocket((c) => {
      // The token comes in the query because browsers can't set headers on a WebSocket.
      const { token = '', conversation_id, language = 'en' } = c.req.query();
      const account = accountOfToken(state.account, token);
      const found = state.chats.conversations.find(({ id }) => id === conversation_id);
      // A bad token, an unknown conversation and a role other than owner all end as null, on which
      // callSocket closes the line.
      const isOwn = account && found && roleIn(found, account.id) === 'owner';
      return callSocket(service, isOwn ? found : null, language);
    }),
  );
  return routes;
}

export function callSwitches({ calls }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/calls', async (c) => {
    const { ready, voices, closes, ...flags } = await readBody(c);
    if (typeof ready === 'boolean') calls.getsReady = ready;
    if (typeof voices === 'boolean') calls.hasVoices = voices;
    // Null clears the planned close, while a missing field leaves it as it is.
    if (closes === null) calls.closes = null;
    if (isRecord(closes)) {
      const { code, when } = closes;
      // An unknown moment becomes "start".
      calls.closes = { code: Number(code), when: when === 'reply' || when === 'saved' ? when : 'start' };
    }
    for (const name of ['enabled', 'video', 'camera', 'screen'] as const) {
      const flag = flags[name];
      if (typeof flag === 'boolean') calls.config[name] = flag;
    }
    return c.json({ success: true });
  });
  return routes;
}
