import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, refuse } from '../core/http';
import type { Service } from '../core/service';
import { DAY, serverTime } from '../core/time';

const WEEKLY_CREDITS: Readonly<Record<string, number>> = { free: 100, pro: 2000 };
const STORAGE_LIMIT = 5 * 1024 ** 3;

/** What an account has and has used, and the codes by which it invites others. */
export function usageRoutes({ state, origins }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/payment/balance', (c) => {
    const account = signedIn(c);
    const used = state.chats.conversations
      .filter((one) => one.ownerId === account.id)
      .flatMap((one) => one.messages)
      .reduce((sum, one) => sum + Number(Object(one.additional_kwargs.turn_cost).credits ?? 0), 0);
    const grant = WEEKLY_CREDITS[account.tier] ?? 0;
    return c.json({
      subscription_tier: account.tier,
      credit_unit: 1,
      allowance_grant: grant,
      allowance_used: Math.min(used, grant),
      allowance_period: 'week',
      allowance_resets_at: serverTime(Date.now() + 4 * DAY),
      topup_token_balance: 0,
      tokens_used: used,
    });
  });

  routes.get('/me/storage-usage', (c) => {
    const account = signedIn(c);
    const items = state.files.library
      .filter((file) => file.accountId === account.id)
      .map((file) => ({
        kind: 'file',
        id: file.id,
        name: file.name,
        bytes: file.revisions.reduce((sum, one) => sum + one.size, 0),
        mime: file.mime,
        updated_at: file.revisions.at(-1)?.createdAt,
        folder: file.folder,
      }));
    const used = items.reduce((sum, one) => sum + one.bytes, 0);
    return c.json({
      used_bytes: used,
      limit_bytes: STORAGE_LIMIT,
      remaining_bytes: STORAGE_LIMIT - used,
      files_bytes: used,
      apps_bytes: 0,
      file_items: items,
      app_items: [],
    });
  });

  const codeOf = (accountId: string) =>
    accountId
      .replace(/[^a-z0-9]/gi, '')
      .toUpperCase()
      .slice(0, 16);

  routes.get('/referrals/me', (c) => {
    const code = codeOf(signedIn(c).accountId);
    const invitees = state.account.accounts.filter((one) => one.referredBy?.toUpperCase() === code);
    return c.json({
      code,
      url: `${origins.international}/invite/${code}`,
      reward_credits: 100,
      monthly_cap: 10,
      invited: invitees.length,
      rewarded: 0,
      credits_earned: 0,
      remaining_this_month: 10,
      invitees: invitees.map((one) => ({ name: one.name, status: 'pending', credits: 0 })),
    });
  });

  routes.get('/referrals/code/:code', (c) => {
    const code = c.req.param('code').toUpperCase();
    const inviter = state.account.accounts.find((one) => codeOf(one.accountId) === code);
    return c.json({ inviter_name: inviter?.name ?? refuse(404, 'Code not found') });
  });

  return routes;
}
