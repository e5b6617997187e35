import type { Fields } from '../core/http';
import { textOf } from '../core/http';

/** The Luhn checksum of card numbers. */
function passesCheckDigit(number: string): boolean {
  const digits = [...number.replace(/[\s-]/g, '')].reverse().map(Number);
  if (digits.length < 12 || digits.some(Number.isNaN)) return false;
  const sum = digits.reduce((total, digit, place) => {
    const counted = place % 2 ? 2 * digit : digit;
    return total + (counted > 9 ? counted - 9 : counted);
  }, 0);
  return sum % 10 === 0;
}

function isToCome(expiry: string): boolean {
  const [, month = '', year = ''] = /^\s*(\d{1,2})\s*\/\s*(?:20)?(\d{2})\s*$/.exec(expiry) ?? [];
  const end = new Date(2000 + Number(year), Number(month));
  return Number(month) >= 1 && Number(month) <= 12 && end.getTime() > Date.now();
}

const CHECKS: Readonly<Record<string, (value: string) => boolean>> = {
  'cc-number': passesCheckDigit,
  'cc-exp': isToCome,
  email: (value) => value.includes('@'),
};
const NEEDED: Readonly<Record<string, readonly string[]>> = {
  card: ['cc-number', 'cc-exp'],
  bank: ['bank-holder', 'bank-name', 'bank-number'],
};

export function faultsIn(part: string, values: Fields, isNew: boolean): string[] {
  const wrong = Object.entries(values).flatMap(([kind, value]) =>
    (CHECKS[kind]?.(textOf(value)) ?? true) ? [] : [kind],
  );
  const missing = isNew ? (NEEDED[part] ?? []).filter((kind) => !textOf(values[kind]).trim()) : [];
  return [...new Set([...wrong, ...missing])];
}
