/*
 * Turns an account's credits and history lines into API answers, multiplying the stored credits by
 * a unit on the way out. The balance is read through creditsOf, which may restart a due allowance
 * or release held credits, so even this read can change state.
 */
import type { Account } from '../account/state';
import type { Fields } from '../core/http';
import { serverTime } from '../core/time';
import type { State } from '../features';
import { creditsOf } from './credits';
import type { Movement } from './state';

export function balanceRecord(state: State, account: Account): Fields {
  const { allowance, month, extra, hold, needsPlan, unlimited } = creditsOf(state, account);
  const { unit, movements } = state.usage;
  // Gifts and referral rewards share the history but aren't usage, so they stay out of
  // tokens_used.
  const spent = movements.filter((one) => one.accountId === account.id && !one.gift && !one.referral);
  // tokens_used is rounded up to whole credits before the unit applies: 12.4 credits spent give 13
  // or 13000.
  return {
    subscription_tier: account.tier,
    unlimited,
    credit_unit: unit,
    ...(allowance && {
      allowance_grant: allowance.grant * unit,
      allowance_used: allowance.used * unit,
      allowance_period: allowance.period,
      allowance_resets_at: serverTime(allowance.resetsAt),
    }),
    // The app ignores all other fields of such accounts, so received gifts are added here.
    ...(month && { month_grant: (month.grant + extra) * unit, month_used: month.used * unit }),
    topup_token_balance: extra * unit,
    tokens_used: Math.ceil(spent.reduce((sum, one) => sum + one.credits, 0)) * unit,
    free_credit_hold: hold ? 'phone' : null,
    ...(hold && { verify_trial: hold.trial, verify_credits: hold.credits }),
    requires_subscription: needsPlan !== null,
    ...(needsPlan && { invite_credits: needsPlan.inviteCredits }),
  };
}

export const movementRecord = ({ usage }: State, movement: Movement): Fields => {
  // Fractions of a credit need the smaller unit.
  const unit = Number.isInteger(movement.credits) ? usage.unit : 1000;
  // A line of 0.4 credits goes out as 400 with unit 1000, whatever the current unit is.
  const { id, category, title, at, credits, gift, referral } = movement;
  return {
    id,
    category,
    title,
    created_at: serverTime(at),
    credits: Math.round(credits * unit),
    credit_unit: unit,
    ...(gift && { gift }),
    ...(referral && { referral }),
  };
};
