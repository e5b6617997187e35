/*
 * Hands a signed-in caller a short-lived token and accepts it on a terminal socket. With one of
 * the account's devices the socket answers command lines; with or without one it can add a server
 * to the shared device list. Tokens live in memory, so none survives a restart.
 */
import { randomBytes } from 'node:crypto';
import { Hono } from 'hono';
import { signedIn } from '../../account/signedIn';
import { type ApiEnv, isRecord, textOf } from '../../core/http';
import type { Service } from '../../core/service';
import { readMessage } from '../../core/socketMessages';
import { MINUTE } from '../../core/time';
import { runCommand } from './shell';

const TOKEN_LIFE_MS = 5 * MINUTE;
const NOT_ALLOWED = 1008;

export function sshRoutes({ state, changed, upgradeWebSocket }: Service) {
  const routes = new Hono<ApiEnv>();
  const tokens = new Map<string, { accountId: string; until: number }>();

  // A lookup doesn't use the token up, so a page can reconnect with it until it expires.
  const accountOf = (token: string) => {
    const known = tokens.get(token);
    return known && known.until > Date.now() ? known.accountId : null;
  };
  const addServer = (accountId: string, name: string) => {
    // Four random bytes give eight hex digits, as in ssh-1f3a09bc.
    const id = `ssh-${randomBytes(4).toString('hex')}`;
    state.computers.devices.push({
      id,
      accountId,
      name,
      platform: 'linux',
      online: true,
      headless: true,
      canHold: false,
      lastSeen: Date.now(),
    });
    changed();
    return { device: id, name };
  };

  routes.post('/ssh-gateway/embed-token', (c) => {
    const token = randomBytes(24).toString('base64url');
    tokens.set(token, { accountId: signedIn(c).id, until: Date.now() + TOKEN_LIFE_MS });
    return c.json({ token });
  });

  routes.get(
    '/ssh-gateway/terminal',
    upgradeWebSocket((c) => {
      // Settled once per connection: a token that expires later doesn't end an open terminal.
      const accountId = accountOf(c.req.query('token') ?? '');
      // Without a valid token accountId is null, which equals no device's account, so server stays
      // undefined.
      const server = state.computers.devices.find(
        (one) => one.id === c.req.query('device') && one.accountId === accountId,
      );
      return {
        onOpen(_, socket) {
          if (!accountId) return socket.close(NOT_ALLOWED, 'Not authenticated');
          // Without a server the socket stays open silently, for the form that adds one.
          if (server) socket.send(JSON.stringify({ text: `Welcome to ${server.name}.` }));
        },
        onMessage({ data }, socket) {
          const { line, save } = readMessage(data);
          if (server && typeof line === 'string') socket.send(JSON.stringify({ text: runCommand(line) }));
          if (accountId && isRecord(save)) {
            // A blank name falls back to the host, which isn't stored otherwise.
            const saved = addServer(accountId, textOf(save.name).trim() || textOf(save.host));
            socket.send(JSON.stringify({ saved }));
          }
        },
      };
    }),
  );
  return routes;
}
