/*
 * Serves the signed-in account's balance and usage history, plus switches that give an account a
 * preset balance or change the unit. The switches call changed once state is updated.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, readBody, refuse } from '../core/http';
import type { Service } from '../core/service';
import { presetCredits } from './presets';
import { balanceRecord, movementRecord } from './records';

export function usageRoutes({ state }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/payment/balance', (c) => {
    const account = signedIn(c);
    return c.json(balanceRecord(state, account));
  });

  routes.get('/payment/usage-history', (c) => {
    const { id } = signedIn(c);
    // A missing, unreadable or zero limit becomes 40.
    const [offset, limit] = [Number(c.req.query('offset')) || 0, Number(c.req.query('limit')) || 40];
    const all = state.usage.movements.filter((one) => one.accountId === id);
    // With 90 lines and a limit of 40, offset 40 gives next_offset 80, and offset 80 gives null.
    const end = offset + limit;
    return c.json({
      items: all.slice(offset, end).map((one) => movementRecord(state, one)),
      next_offset: end < all.length ? end : null,
    });
  });

  return routes;
}

export function usageSwitches({ state, changed }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/balance', async (c) => {
    const { preset, email = 'anna@example.com' } = await readBody(c);
    const account =
      state.account.accounts.find((one) => one.email === email) ?? refuse(404, 'Account not found');
    const credits = presetCredits(String(preset), account) ?? refuse(400, 'No such preset');
    // Replaces the account's entry instead of adding a second one, because creditsOf takes the
    // first it finds.
    state.usage.credits = [...state.usage.credits.filter((one) => one.accountId !== account.id), credits];
    changed();
    return c.json(balanceRecord(state, account));
  });

  routes.post('/credit-unit', async (c) => {
    const { unit } = await readBody(c);
    if (unit !== 1 && unit !== 1000) return refuse(400, 'The unit is 1 or 1000');
    // Amounts are stored in credits, so nothing needs converting; later answers just multiply by
    // the new unit.
    state.usage.unit = unit;
    changed();
    return c.json({ success: true });
  });

  return routes;
}
