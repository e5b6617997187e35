import { localeTag } from '@/lib/localeTag';
import { type CreditUnit, creditUnit, parseCreditUnit } from './creditUnit';

/** The server sends amounts as numbers or text. Invalid and negative ones count as 0. */
export function amountOf(value: unknown): number {
  const amount = typeof value === 'string' ? Number(value) : value;
  return typeof amount === 'number' && Number.isFinite(amount) ? Math.max(0, amount) : 0;
}

/** The unit in which a record from the server counts credits. */
export const answerUnit = (record?: { credit_unit?: unknown; unit?: unknown } | null): CreditUnit =>
  parseCreditUnit(record?.credit_unit) ?? parseCreditUnit(record?.unit) ?? creditUnit();

/** Such as "12,345". */
export const groupedAmount = (amount: unknown, locale: string): string =>
  Math.round(amountOf(amount)).toLocaleString(localeTag(locale));

export const formatCredits = (amount: unknown, locale: string, unit: CreditUnit = creditUnit()): string =>
  groupedAmount(amountOf(amount) / unit, locale);

/** Like `formatCredits`, for spent credits: a small cost shows as 1, not 0. */
export const formatCreditCost = (amount: unknown, locale: string, unit: CreditUnit = creditUnit()): string =>
  formatCredits(amountOf(amount) > 0 ? Math.max(unit, amountOf(amount)) : 0, locale, unit);
