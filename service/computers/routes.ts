/*
 * Lists, renames and removes the caller's computers, and stores which computers a chat uses and
 * which its owner lends to members. Updates often replace a whole array in the shared state, so
 * code must read state.devices, state.chats and the like afresh and not keep a reference. Choices
 * and loans hold at most one entry per chat because the old entry is filtered out before the new
 * one is added. The record helpers turn stored entries into the field names that clients receive.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { Hono } from 'hono';
import { signedIn, signedInForMedia } from '../account/signedIn';
import type { Account } from '../account/state';
import { conversationOf, requireOwner, roleIn } from '../chats/access';
import { type ApiContext, type ApiEnv, type Fields, readBody, refuse, textOf, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { sendForm } from '../files/sendForm';
import { cloudRecord, leaveSite, resetCloud } from './cloud';
import type { ComputerChoice, Device } from './state';

const CONNECTING_MS = 1000;
/** Names of the cloud computer, which no other computer may have. */
const RESERVED_NAMES = ['dever ez', '云电脑', '雲電腦'];

/**
 * Anything unusable becomes null, meaning no choice: allowed 'some' with cloud 'yes' gives null
 * for both. An empty list stays a list, which is a choice of no computers.
 */
const choiceOf = (body: Fields): ComputerChoice => ({
  allowed: body.allowed === 'all' ? 'all' : Array.isArray(body.allowed) ? textsOf(body.allowed) : null,
  cloud: typeof body.cloud === 'boolean' ? body.cloud : null,
});
/**
 * A missing cloud field tells the client that nothing was chosen, which false would not.
 */
const choiceRecord = ({ allowed, cloud }: ComputerChoice) => ({ allowed, ...(cloud !== null && { cloud }) });
const NO_CHOICE: ComputerChoice = { allowed: null, cloud: null };

export function computerRoutes(service: Service) {
  const { state: whole, files, desktops } = service;
  // Offline wins over a lease. A computer counts as in use whoever holds the lease, the caller
  // included.
  const controlOf = ({ id, online }: Device) => {
    if (!online) return 'offline';
    return desktops.of(id).lease ? 'in_use' : 'ready';
  };
  // lastSeen is in milliseconds and last_seen in whole seconds: 61999 becomes 61.
  const record = (device: Device) => ({
    device_id: device.id,
    name: device.name,
    online: device.online,
    headless: device.headless,
    platform: device.platform,
    last_seen: Math.floor(device.lastSeen / 1000),
    control: { state: controlOf(device), hold: device.canHold },
  });
  const routes = new Hono<ApiEnv>();
  const state = whole.computers;
  const ownedBy = (accountId: string) => state.devices.filter((one) => one.accountId === accountId);
  // Searches only the caller's own computers, so another account's id gets the same 404 as an
  // unknown one.
  const find = (c: ApiContext) =>
    ownedBy(signedIn(c).id).find((one) => one.id === c.req.param('id')) ?? refuse(404, 'Computer not found');
  const defaultOf = (account: Account) => state.defaults.find((one) => one.accountId === account.id);

  routes.get('/session/local-devices', (c) => {
    const account = signedIn(c);
    const all = c.req.query('include_offline') === 'true';
    const devices = ownedBy(account.id).filter((one) => all || one.online);
    // The filter doesn't touch the default choice, so allowed may name an offline computer that is
    // absent from devices.
    return c.json({ devices: devices.map(record), ...choiceRecord(defaultOf(account) ?? NO_CHOICE) });
  });

  routes.patch('/session/local-devices/:id', async (c) => {
    const device = find(c);
    // Trimmed before the test, so a name of spaces is refused as missing.
    const name = textOf((await readBody(c)).name).trim() || refuse(400, 'A name is missing');
    // The name is lowercased but the list isn't, so entries there must be in lower case to match.
    if (RESERVED_NAMES.includes(name.toLowerCase())) refuse(409, { code: 'NAME_RESERVED' });
    device.name = name;
    return c.json(record(device));
  });

  routes.delete('/session/local-devices/:id', (c) => {
    const device = find(c);
    // Compares the object itself, which find took from this same list.
    state.devices = state.devices.filter((one) => one !== device);
    return c.json({ success: true });
  });

  routes.post('/session/local-devices/:id/connect', async (c) => {
    const device = find(c);
    await pause(CONNECTING_MS);
    // Read after the pause, so a computer that went offline meanwhile is reported as such. The
    // answer has status 200 either way; the body tells the outcome.
    return c.json(device.online ? { ok: true } : { ok: false, code: 'LOCAL_DEVICE_OFFLINE' });
  });

  routes.get('/computer', (c) => {
    const account = signedIn(c);
    return c.json({ devices: ownedBy(account.id).map(record), cloud: cloudRecord(service, account) });
  });

  routes.post('/computer/reset', async (c) => {
    const account = signedIn(c);
    // Only the literal true confirms; a text such as 'true' is refused before anything is reset.
    if ((await readBody(c)).confirm !== true) refuse(400, 'Not confirmed');
    resetCloud(service, account);
    return c.json({ success: true });
  });

  routes.post('/computer/logout', async (c) => {
    const account = signedIn(c);
    leaveSite(whole, account.id, textOf((await readBody(c)).domain));
    return c.json({ success: true });
  });

  // The pattern also matches slashes, so a path may lead into folders.
  routes.get('/computer/files/:path{.+}', (c) => {
    const account = signedInForMedia(whole, c);
    const path = c.req.param('path');
    return sendForm(c, files.computerFile(account.id, path), path);
  });

  routes.get('/conversations/:id/computers', (c) => {
    const { conversation } = conversationOf(whole, c);
    // A chat without its own entry answers with no choice, not with the account's default.
    return c.json(
      choiceRecord(state.chats.find((one) => one.conversationId === conversation.id) ?? NO_CHOICE),
    );
  });

  routes.put('/conversations/:id/computers', async (c) => {
    const { account, conversation } = conversationOf(whole, c);
    requireOwner(conversation, account);
    const body = await readBody(c);
    const choice = choiceOf(body);
    const { id: conversationId } = conversation;
    state.chats = [
      ...state.chats.filter((one) => one.conversationId !== conversationId),
      { conversationId, ...choice },
    ];
    // The choice becomes the default for new chats unless it was meant for this one only.
    if (body.chat_only !== true) {
      // Runs also when chat_only is missing. Even a choice with nulls replaces the earlier
      // default.
      state.defaults = [
        ...state.defaults.filter((one) => one.accountId !== account.id),
        { accountId: account.id, ...choice },
      ];
    }
    return c.json(choiceRecord(choice));
  });

  // Builds the answer for both reading and saving, by the caller's role: the owner gets all their
  // computers and the stored loan, a member only what is lent, and other roles nothing.
  const lentRecord = (c: ApiContext) => {
    const { account, conversation } = conversationOf(whole, c);
    const role = roleIn(conversation, account.id);
    const lent = state.lent.find((one) => one.conversationId === conversation.id);
    // Without an entry nothing is lent.
    const { cloud = false, devices = [] } = lent ?? {};
    // These belong to the chat's owner, whoever is asking.
    const all = ownedBy(conversation.ownerId).map(({ id, name, online, platform }) => ({
      device_id: id,
      name,
      online,
      platform,
    }));
    if (role === 'owner') {
      const byDefault = { cloud: true, devices: [] };
      // The set field separates a saved loan of nothing from no loan at all. The default goes
      // along without being applied: with no entry, cloud is false while default.cloud is true.
      return { my_role: role, set: lent !== undefined, cloud, devices, default: byDefault, computers: all };
    }
    if (role !== 'member') return { my_role: role, cloud: false, computers: [] };
    // Starts from the owner's computers, so a lent id that isn't among them drops out: with A and
    // B owned and B and C lent, a member sees B.
    return { my_role: role, cloud, computers: all.filter((one) => devices.includes(one.device_id)) };
  };

  routes.get('/conversations/:id/member-computers', (c) => c.json(lentRecord(c)));

  routes.put('/conversations/:id/member-computers', async (c) => {
    const { account, conversation } = conversationOf(whole, c);
    requireOwner(conversation, account);
    const { cloud, devices } = await readBody(c);
    const { id: conversationId } = conversation;
    // Replaces the whole loan, so leaving cloud out turns it off.
    state.lent = [
      ...state.lent.filter((one) => one.conversationId !== conversationId),
      { conversationId, cloud: cloud === true, devices: textsOf(devices) },
    ];
    // Reads the state again, so it must follow the assignment.
    return c.json(lentRecord(c));
  });

  return routes;
}
