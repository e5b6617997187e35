/*
 * Serves the steps by which a signed-in user changes a phone number or e-mail address. The first
 * route checks the new value and stores a change, verify moves it from the stage 'current' to
 * 'new' and then into the account, and resend restarts the waiting time. The routes share the list
 * of open changes in the account state, and answer describes a change to the app in the same form
 * at each open stage.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { holdFirstPhoneCredits } from '../usage/credits';
import { DEV_CODE, RESEND_SECONDS, secondsToWait } from './codes';
import { CLOSED_DIALS, hasDial, isEmail, isPhone } from './dials';
import { requireHuman } from './humanCheck';
import { isPassword } from './passwords';
import { masked, securityRecord } from './security';
import { signedIn } from './signedIn';
import type { Account, ContactChange } from './state';

const MAX_TRIES = 5;

function checkContact(kind: 'phone' | 'email', value: string) {
  if (kind === 'email' && !isEmail(value)) refuse(400, 'invalid_email');
  if (kind === 'phone') {
    if (!isPhone(value) || hasDial(value, CLOSED_DIALS)) refuse(400, 'invalid_phone');
    if (/^\+8617[01]/.test(value)) refuse(400, 'virtual_phone');
  }
}

/**
 * Changing the phone number or e-mail address: first the old one or the password is verified, then the new
 * one.
 */
export function contactChangeRoutes(service: Service) {
  const { account: state } = service.state;
  const routes = new Hono<ApiEnv>();

  const answer = (account: Account, change: ContactChange) => {
    // In the stage 'new' the code belongs to the new contact, before that to the old one. With a
    // password there is no destination, no wait and no code.
    const contact =
      change.stage === 'new' ? change.value : account[change.method === 'phone' ? 'phone' : 'email'];
    const coded = change.method !== 'password';
    return {
      id: change.id,
      kind: change.kind,
      stage: change.stage,
      method: change.method,
      destination: coded && contact ? masked(contact) : '',
      resend_after: coded ? Math.max(0, secondsToWait(change.sentAt)) : 0,
      ...(coded && { dev_code: DEV_CODE }),
    };
  };

  const findChange = (c: ApiContext) => {
    const account = signedIn(c);
    // Asking for the owner as well makes another account's change look just like one that does not
    // exist.
    const change = state.contactChanges.find(
      (one) => one.id === c.req.param('id') && one.accountId === account.id,
    );
    return { account, change: change ?? refuse(404, 'code_expired') };
  };

  const drop = (change: ContactChange) => {
    state.contactChanges = state.contactChanges.filter((one) => one !== change);
  };

  routes.post('/me/contact-change', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    const kind = body.kind === 'email' ? 'email' : 'phone';
    const value = kind === 'email' ? textOf(body.value).trim().toLowerCase() : textOf(body.value);
    checkContact(kind, value);
    if (account[kind] === value) refuse(400, 'contact_unchanged');
    if (state.accounts.some((one) => one[kind] === value)) refuse(400, 'contact_in_use');
    requireHuman(state, body.human_token);

    const adds = account[kind] === null;
    // A first phone number or address has no predecessor to verify. The change then starts at
    // 'new' with its own kind as the method, whatever the app asked for.
    const method = adds ? kind : body.method;
    if (method !== 'phone' && method !== 'email' && method !== 'password') {
      return refuse(400, 'verification_unavailable');
    }
    // The old contact or password must exist on the account before it can prove anything.
    if (!adds && !account[method]) return refuse(400, 'verification_unavailable');
    const change: ContactChange = {
      id: randomUUID(),
      accountId: account.id,
      kind,
      value,
      stage: adds ? 'new' : 'current',
      method,
      sentAt: Date.now(),
      wrongTries: 0,
    };
    // An account has at most one open change; starting another discards the earlier one.
    state.contactChanges = [...state.contactChanges.filter((one) => one.accountId !== account.id), change];
    return c.json(answer(account, change));
  });

  routes.post('/me/contact-change/:id/verify', async (c) => {
    const { account, change } = findChange(c);
    const body = await readBody(c);
    const byPassword = change.method === 'password';
    const proved = byPassword
      ? account.password !== null && isPassword(textOf(body.password), account.password)
      : textOf(body.code).trim() === DEV_CODE;
    if (!proved) {
      change.wrongTries += 1;
      // Wrong tries one to four may be repeated. The fifth drops the change, and the user has to
      // start again.
      if (change.wrongTries < MAX_TRIES)
        return refuse(400, byPassword ? 'incorrect_password' : 'incorrect_code');
      drop(change);
      return refuse(400, 'too_many_attempts');
    }
    if (change.stage === 'current') {
      // The second stage is always proved by a code for the new contact, even if the first used
      // the password. It gets fresh tries and a fresh waiting time.
      Object.assign(change, { stage: 'new', method: change.kind, sentAt: Date.now(), wrongTries: 0 });
      return c.json(answer(account, change));
    }
    // Another account may have taken the value since this change was started.
    if (state.accounts.some((one) => one[change.kind] === change.value)) refuse(400, 'contact_in_use');
    // Must be read before the number is stored below, or it would never be true.
    const isFirstPhone = change.kind === 'phone' && account.phone === null;
    const free = isFirstPhone && holdFirstPhoneCredits(service.state, account, change.value);
    account[change.kind] = change.value;
    drop(change);
    return c.json({
      id: change.id,
      kind: change.kind,
      stage: 'complete',
      security: securityRecord(account),
      ...(free && { free_credits: free }),
    });
  });

  routes.post('/me/contact-change/:id/resend', async (c) => {
    const { account, change } = findChange(c);
    requireHuman(state, (await readBody(c)).human_token);
    const wait = secondsToWait(change.sentAt);
    // The upper limit matters when the clock was set back, as the wait could then exceed 60
    // seconds.
    if (wait > 0) refuse(429, 'resend_wait', { 'Retry-After': String(Math.min(wait, RESEND_SECONDS)) });
    change.sentAt = Date.now();
    return c.json(answer(account, change));
  });

  return routes;
}
