import { Hono } from 'hono';
import { signedIn, signedInForMedia } from '../account/signedIn';
import type { Account } from '../account/state';
import { conversationOf, requireOwner } from '../chats/access';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { sendForm } from '../files/sendForm';
import type { Device } from './state';

const record = (device: Device) => ({
  device_id: device.id,
  name: device.name,
  online: device.online,
  headless: false,
  platform: device.platform,
  last_seen: Math.floor(device.lastSeen / 1000),
});

export function computerRoutes({ state: whole, files }: Service) {
  const routes = new Hono<ApiEnv>();
  const state = whole.computers;
  const own = (account: Account) => state.devices.filter((one) => one.accountId === account.id);
  const find = (c: ApiContext) =>
    own(signedIn(c)).find((one) => one.id === c.req.param('id')) ?? refuse(404, 'Computer not found');

  routes.get('/session/local-devices', (c) => {
    const all = c.req.query('include_offline') === 'true';
    return c.json({
      devices: own(signedIn(c))
        .filter((one) => all || one.online)
        .map(record),
    });
  });

  routes.patch('/session/local-devices/:id', async (c) => {
    const device = find(c);
    device.name = textOf((await readBody(c)).name).trim() || refuse(400, 'A name is missing');
    return c.json(record(device));
  });

  routes.delete('/session/local-devices/:id', (c) => {
    const device = find(c);
    state.devices = state.devices.filter((one) => one !== device);
    return c.json({ success: true });
  });

  routes.post('/session/local-devices/:id/connect', (c) => c.json(record(find(c))));

  routes.get('/computer', (c) =>
    c.json({
      devices: own(signedIn(c)).map(record),
      cloud: {
        state: 'off',
        active: null,
        current_url: '',
        tabs: [],
        logged_in: [],
        started_at: null,
        files: [],
      },
    }),
  );

  routes.get('/computer/files/*', (c) => {
    const account = signedInForMedia(whole, c);
    const path = decodeURIComponent(c.req.path.split('/computer/files/').slice(1).join('/computer/files/'));
    return sendForm(c, files.computerFile(account.id, path), path);
  });

  routes.get('/conversations/:id/computers', (c) => {
    const { conversation } = conversationOf(whole, c);
    const { allowed = null, cloud = null } =
      state.chats.find((one) => one.conversationId === conversation.id) ?? {};
    return c.json({ allowed, ...(cloud !== null && { cloud }) });
  });

  routes.put('/conversations/:id/computers', async (c) => {
    const { account, conversation } = conversationOf(whole, c);
    requireOwner(conversation, account);
    const body = await readBody(c);
    const allowed =
      body.allowed === 'all' ? 'all' : Array.isArray(body.allowed) ? textsOf(body.allowed) : null;
    const cloud = typeof body.cloud === 'boolean' ? body.cloud : null;
    state.chats = [
      ...state.chats.filter((one) => one.conversationId !== conversation.id),
      { conversationId: conversation.id, allowed, cloud },
    ];
    return c.json({ allowed, ...(cloud !== null && { cloud }) });
  });

  return routes;
}
