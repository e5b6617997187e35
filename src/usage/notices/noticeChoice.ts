import type { Balance } from '@/api/endpoints/account/usage';
import { creditStatus, type LimitWarning, limitNotice } from '@/usage/credits/balance';
import { amountOf } from '@/usage/credits/creditAmounts';
import type { CreditUnit } from '@/usage/credits/creditUnit';

/**
 * "plan": a subscription is needed; "phone": free credits wait until the user verifies a phone number. `quiet`:
 * there is no hurry.
 */
export type Notice =
  | { kind: 'plan' }
  | { kind: 'limit'; warning: LimitWarning; closeKey: string | null }
  | { kind: 'phone'; quiet: boolean }
  | { kind: 'out'; resetsAt: string | null }
  | { kind: 'low'; remaining: number; unit: CreditUnit };

type NoticeContext = {
  userId: string;
  /** The chat is new and empty. */
  isNewChat: boolean;
  closedKey: string | null;
};

/** Each threshold, period and user has its own key, so that the next warning shows again. */
const closeKeyOf = (userId: string, { band, resetsAt }: LimitWarning) =>
  [userId, band, resetsAt ?? ''].join('|');

export function chooseNotice(
  balance: Balance | undefined,
  { userId, isNewChat, closedKey }: NoticeContext,
): Notice | null {
  if (!balance) return null;
  const isHeld = balance.free_credit_hold === true;
  if (balance.requires_subscription && !isHeld) return { kind: 'plan' };

  const warning = limitNotice(balance);
  if (warning?.kind === 'reached') return { kind: 'limit', warning, closeKey: null };
  if (warning) {
    // Until it is known whether the user has closed the warning, it must not appear for a moment.
    if (closedKey === null) return null;
    const closeKey = closeKeyOf(userId, warning);
    if (closeKey !== closedKey) return { kind: 'limit', warning, closeKey };
  }

  const status = creditStatus(balance);
  if (!warning && !status.allowance?.grant) {
    if (isHeld && status.level !== 'ok') return { kind: 'phone', quiet: false };
    if (status.level === 'out') return { kind: 'out', resetsAt: status.resetsAt };
    if (status.level === 'low') return { kind: 'low', remaining: status.remaining, unit: status.unit };
  }
  const mayNeedMoreCredits = isNewChat && status.tier === 'free' && status.canUpgrade;
  return mayNeedMoreCredits && isHeld && amountOf(balance.tokens_used) > 0
    ? { kind: 'phone', quiet: true }
    : null;
}
