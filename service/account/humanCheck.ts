/*
 * Serves a small page whose buttons hand the embedding app a signed, time-stamped token, and
 * checks such a token when another route asks for it. The token is the time of issue plus an HMAC
 * over that time, so the service stores nothing per token. One flag in the account state decides
 * whether the check applies at all.
 */
import { createHmac } from 'node:crypto';
import { Hono } from 'hono';
import { SAY_TO_APP } from '../core/embeddedPage';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { MINUTE } from '../core/time';
import type { AccountState } from './state';

const TOKEN_LIFE_MS = 2 * MINUTE;

/**
 * The word "human" in the signed text keeps these signatures apart from those that sessions make
 * with the same secret.
 */
const signedAt = (state: AccountState, at: string) =>
  `${at}.${createHmac('sha256', state.tokenSecret).update(`human ${at}`).digest('base64url')}`;

export function requireHuman(state: AccountState, token: unknown) {
  if (!state.humanCheckRequired) return;
  const [at = ''] = textOf(token).split('.');
  // The signature is rebuilt from the time that the token claims, so a changed time fails here.
  // Only after this can the expiry check rely on that time.
  if (!at || token !== signedAt(state, at)) refuse(403, 'human_check_required');
  if (Date.now() > Number(at) + TOKEN_LIFE_MS) refuse(403, 'human_check_expired');
}

export function humanCheckRoutes({ state }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/human-check/config', (c) => c.json({ required: state.account.humanCheckRequired }));

  routes.get('/human-check', (c) => {
    const dark = c.req.query('theme') === 'dark';
    // Just six hex digits get from the query into the style sheet; anything else falls back to the
    // theme's colour.
    const background = /^[0-9a-f]{6}$/i.exec(c.req.query('bg') ?? '')?.[0] ?? (dark ? '1c1c1e' : 'ffffff');
    const chinese = c.req.query('lang')?.startsWith('zh');
    const [person, fail, expire] = chinese
      ? ['我是真人', '失败', '过期']
      : ['I am a person', 'Fail', 'Expire'];
    return c.html(`<!doctype html>
<html lang="${chinese ? 'zh' : 'en'}">
<meta name="viewport" content="width=device-width">
<style>
  body { margin: 0; display: flex; gap: 8px; height: 72px; align-items: center; justify-content: center;
         background: #${background}; color-scheme: ${dark ? 'dark' : 'light'}; font: 15px sans-serif }
  button { padding: 12px }
</style>
<button data-type="token">${person}</button>
<button data-type="error">${fail}</button>
<button data-type="expired">${expire}</button>
<script>
  const token = ${JSON.stringify(signedAt(state.account, String(Date.now())))};
${SAY_TO_APP}
  for (const button of document.querySelectorAll('button')) {
    const type = button.dataset.type;
    button.onclick = () => say(type === 'token' ? { type, token } : { type });
  }
  say({ type: 'interactive' });
  say({ type: 'size', height: 120 });
</script>`);
  });

  return routes;
}

export function humanCheckSwitch({ state, changed }: Service) {
  const routes = new Hono<ApiEnv>();
  routes.post('/human-check', async (c) => {
    // Anything but a literal true, a missing field included, turns the check off.
    state.account.humanCheckRequired = (await readBody(c)).required === true;
    changed();
    return c.json({ success: true });
  });
  return routes;
}
