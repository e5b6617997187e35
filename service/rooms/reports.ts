/*
 * Checks a complaint against the fixed reasons and appends it to the state, naming the account and
 * the id of the message or room it is about.
 */
import type { Account } from '../account/state';
import { type Fields, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';

const REASONS = ['inappropriate', 'harassment', 'fraud', 'impersonation', 'other'];

export function fileReport({ state }: Pick<Service, 'state'>, { id }: Account, what: string, body: Fields) {
  const { reports } = state.rooms;
  const reason = textOf(body.reason);
  if (!REASONS.includes(reason)) return refuse(400, 'Invalid report');
  reports.push({ accountId: id, what, reason, details: textOf(body.details) });
}
