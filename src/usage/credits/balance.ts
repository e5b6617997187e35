import type { Balance } from '@/api/endpoints/account/usage';
import { IS_PLAY_BUILD } from '@/platform/system/buildChannel';
import { amountOf, answerUnit } from './creditAmounts';
import type { CreditUnit } from './creditUnit';

/** The used parts of an allowance at which a warning appears. */
export const LIMIT_WARN_AT = [0.75, 0.9] as const;
export const TOP_TIER = 'ultimate';

type LimitPeriod = 'week' | 'month';

/** How much of the week's or month's free credits is used. Amounts divided by `unit` are credits. */
export type AllowanceState = {
  period: LimitPeriod;
  grant: number;
  used: number;
  remaining: number;
  unit: CreditUnit;
  /** The used part, from 0 to 1. */
  ratio: number;
  resetsAt: string | null;
  /** Purchased credits, which are spent after the allowance. */
  extra: number;
};

export type CreditState = {
  level: 'ok' | 'low' | 'out';
  /** False if the server didn't send the month's amounts: they are then 0. */
  known: boolean;
  used: number;
  total: number;
  remaining: number;
  unit: CreditUnit;
  tier: string;
  allowance: AllowanceState | null;
  ratio: number;
  canUpgrade: boolean;
  resetsAt: string | null;
};

export type LimitWarning = {
  /** Names the limit that was reached. A closed warning stays closed until another limit is reached. */
  band: string;
  period: LimitPeriod;
  resetsAt: string | null;
  ratio: number;
} & ({ kind: 'used'; pct: number } | { kind: 'extra' | 'reached' });

const isGiven = (value: unknown) => value !== undefined && value !== null;

function usedPart(grant: unknown, spent: unknown) {
  const total = amountOf(grant);
  const used = Math.min(amountOf(spent), total);
  return { total, used, remaining: total - used, ratio: total > 0 ? used / total : 0 };
}

export function allowanceStatus(balance: Balance | null | undefined): AllowanceState | null {
  if (!balance || balance.unlimited || !isGiven(balance.allowance_grant)) return null;
  const { total, ...rest } = usedPart(balance.allowance_grant, balance.allowance_used);
  return {
    ...rest,
    grant: total,
    period: balance.allowance_period === 'month' ? 'month' : 'week',
    unit: answerUnit(balance),
    resetsAt: balance.allowance_resets_at || null,
    extra: amountOf(balance.topup_token_balance),
  };
}

export const tierOf = (balance: Balance): string => (balance.subscription_tier || 'free').toLowerCase();

/** "out": less than one credit remains; "low": at most a tenth of the month's credits. */
function creditLevel({ remaining, total }: { remaining: number; total: number }, oneCredit: number) {
  if (remaining < oneCredit) return 'out';
  return remaining <= 0.1 * total ? 'low' : 'ok';
}

export function creditStatus(balance: Balance): CreditState;
export function creditStatus(balance: Balance | null | undefined): CreditState | null;
export function creditStatus(balance: Balance | null | undefined): CreditState | null {
  if (!balance) return null;
  const known = isGiven(balance.month_grant) && isGiven(balance.month_used);
  const month = usedPart(balance.month_grant, balance.month_used);
  const unit = answerUnit(balance);
  const tier = tierOf(balance);
  const canRunOut = known && !balance.unlimited && !balance.auto_refill;
  return {
    ...month,
    level: canRunOut ? creditLevel(month, unit) : 'ok',
    known,
    unit,
    tier,
    allowance: allowanceStatus(balance),
    canUpgrade: !balance.unlimited && tier !== TOP_TIER && !IS_PLAY_BUILD,
    resetsAt: balance.allowance_resets_at || balance.subscription_expires_at || null,
  };
}

export function limitNotice(balance: Balance | null | undefined): LimitWarning | null {
  const allowance = balance?.auto_refill ? null : allowanceStatus(balance);
  if (!allowance?.grant) return null;
  const { period, resetsAt, ratio, remaining, extra, unit } = allowance;
  const facts = { period, resetsAt, ratio };
  // `unit` is the amount of one credit.
  if (remaining + extra < unit) return { ...facts, kind: 'reached', band: 'reached' };
  if (remaining < unit) return { ...facts, kind: 'extra', band: 'extra' };
  const threshold = LIMIT_WARN_AT.findLast((one) => ratio >= one);
  if (threshold === undefined) return null;
  return {
    ...facts,
    kind: 'used',
    band: String(Math.round(threshold * 100)),
    pct: Math.min(99, Math.floor(ratio * 100)),
  };
}
