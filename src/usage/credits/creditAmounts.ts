import { localeTag } from '@/lib/localeTag';
import { type CreditUnit, creditUnit, parseCreditUnit } from './creditUnit';

/** Sizes and amounts come as numbers or as text; what is neither, or below 0, counts as 0. */
export function amountOf(value: unknown): number {
  const amount = typeof value === 'string' ? Number(value) : value;
  return typeof amount === 'number' && Number.isFinite(amount) ? Math.max(0, amount) : 0;
}

/** The unit of a record's amounts. */
export const answerUnit = (record?: { credit_unit?: unknown; unit?: unknown } | null): CreditUnit =>
  parseCreditUnit(record?.credit_unit) ?? parseCreditUnit(record?.unit) ?? creditUnit();

/** A whole number as people of a language write it. */
export const groupedAmount = (amount: unknown, locale: string): string =>
  Math.floor(amountOf(amount) + 0.5).toLocaleString(localeTag(locale));

/** An amount as whole credits. */
export const formatCredits = (amount: unknown, locale: string, unit: CreditUnit = creditUnit()): string =>
  groupedAmount(amountOf(amount) / unit, locale);

/** The same for what was spent: a small cost never looks free. */
export const formatCreditCost = (amount: unknown, locale: string, unit: CreditUnit = creditUnit()): string =>
  formatCredits(amountOf(amount) > 0 ? Math.max(unit, amountOf(amount)) : 0, locale, unit);
