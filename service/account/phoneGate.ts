/*
 * Decides whether an account still owes a phone number and keeps it from the AI until it has one.
 * The gate in the account state drives this: mayUseAi refuses while the number is owed, and the
 * skip route clears the gate.
 */
import { Hono } from 'hono';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import { CLOSED_DIALS, SMS_UNAVAILABLE_DIALS } from './dials';
import { signedIn } from './signedIn';
import type { Account } from './state';

export const WELCOME_CREDITS = 50;

const owesPhone = (account: Account) => account.phoneGate !== null && account.phone === null;

/**
 * The caller, if the account may use the AI, for actions that the user starts. Not for automatic requests:
 * the refusal opens the phone form.
 */
export function mayUseAi(c: ApiContext): Account {
  const account = signedIn(c);
  // The phone number is asked for before the consent, so a user who lacks both gets the two
  // refusals one after the other.
  if (owesPhone(account)) refuse(403, { code: 'PHONE_VERIFICATION_REQUIRED' });
  if (account.aiDataConsent !== 'granted') refuse(403, { code: 'AI_DATA_CONSENT_REQUIRED' });
  return account;
}

export function phoneGateRoutes() {
  const routes = new Hono<ApiEnv>();

  routes.get('/me/phone-gate', (c) => {
    const account = signedIn(c);
    return c.json({
      required: owesPhone(account),
      ask: account.phoneGate?.ask === 'first_use' ? 'first_use' : null,
      skippable: account.phoneGate?.skippable ?? false,
      email_required: false,
      credits: WELCOME_CREDITS,
      trial: account.referredBy !== null,
      country: 'US',
      closed_dials: CLOSED_DIALS,
      sms_unavailable_dials: SMS_UNAVAILABLE_DIALS,
    });
  });

  routes.post('/me/phone-gate/skip', async (c) => {
    const account = signedIn(c);
    // The code is compared whole and without a plus sign, so '55' counts and '+55' doesn't.
    const unreachable = SMS_UNAVAILABLE_DIALS.includes(textOf((await readBody(c)).dial));
    if (owesPhone(account) && !account.phoneGate?.skippable && !unreachable) refuse(400, 'phone_required');
    // With the gate gone, the account owes nothing even though its phone is still null.
    account.phoneGate = null;
    return c.json({ success: true });
  });

  return routes;
}
