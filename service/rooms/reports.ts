import { type Fields, refuse, textOf } from '../core/http';

const REASONS = ['inappropriate', 'harassment', 'fraud', 'impersonation', 'other'];

/** Why somebody reports something. */
export function readReport(body: Fields) {
  const reason = textOf(body.reason);
  if (!REASONS.includes(reason)) return refuse(400, 'Invalid report');
  return { reason, details: textOf(body.details) };
}
