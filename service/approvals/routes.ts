/*
 * Lists, adds and deletes the signed-in account's approval rules. The rules of all accounts share
 * one array, so each route compares accountId itself, and what goes out has that field removed.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import type { ApprovalRule } from './state';

const CATEGORIES = ['send_message', 'publish', 'purchase', 'delete', 'permissions', 'production', 'legal'];

/**
 * Takes accountId out and returns the rest, so a field added to ApprovalRule reaches clients as
 * well.
 */
const record = ({ accountId: _account, ...rule }: ApprovalRule) => rule;

export function approvalRoutes({ state: { approvals: state } }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/approval-rules', (c) => {
    const account = signedIn(c);
    return c.json({ rules: state.rules.filter((one) => one.accountId === account.id).map(record) });
  });

  routes.post('/approval-rules', async (c) => {
    const account = signedIn(c);
    const { effect, category, target, bot_id } = await readBody(c);
    if (effect !== 'require' && effect !== 'allow') return refuse(422, 'Unknown effect');
    // Checked against the fixed list, while target and bot_id are stored as given, or as null when
    // empty.
    if (!CATEGORIES.includes(textOf(category))) return refuse(422, 'Unknown category');
    const rule: ApprovalRule = {
      id: randomUUID(),
      accountId: account.id,
      effect,
      category: textOf(category),
      target: textOf(target) || null,
      bot_id: textOf(bot_id) || null,
    };
    // Existing rules aren't compared, so sending the same rule twice stores two with different
    // ids.
    state.rules.push(rule);
    return c.json(record(rule));
  });

  routes.delete('/approval-rules/:id', (c) => {
    const account = signedIn(c);
    // Another account's rule gets the same 404 as an id that doesn't exist.
    const rule = state.rules.find((one) => one.id === c.req.param('id') && one.accountId === account.id);
    if (!rule) return refuse(404, 'Rule not found');
    state.rules = state.rules.filter((one) => one !== rule);
    return c.json({ success: true });
  });

  return routes;
}
