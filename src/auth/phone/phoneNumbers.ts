import { DEFAULT_CLOSED_DIALS, DIAL_CODES, type DialRow } from './callingCodes';

const NONE: readonly string[] = [];

export function findDial(cc: string): DialRow | undefined {
  const wanted = cc.toUpperCase();
  return DIAL_CODES.find((row) => row.cc === wanted);
}

export const pickableDials = (closed = NONE): readonly DialRow[] =>
  DIAL_CODES.filter(({ dial }) => !closed.includes(dial));

export function findPickable(cc: string, closed = NONE): DialRow | undefined {
  const row = findDial(cc);
  return row && !closed.includes(row.dial) ? row : undefined;
}

/** Calling codes that the server's answer closes: an empty list closes none. */
export const closedDialsOf = (region: { closed_dials?: readonly string[] | null } | null | undefined) =>
  region?.closed_dials ?? DEFAULT_CLOSED_DIALS;

/** Two such symbols are drawn as the region's flag. */
const REGIONAL_SYMBOL = 0x1f1e6 - 'A'.charCodeAt(0);

export const flagForRegion = (cc: string) =>
  cc
    .toUpperCase()
    .replace(/[A-Z]/g, (letter) => String.fromCodePoint(REGIONAL_SYMBOL + letter.charCodeAt(0)));

/** People also write wide digits, "00" for the plus sign, and in brackets the zero that is only for calls at home. */
const plain = (typed: string) => typed.normalize('NFKC').trim().replace(/^00/, '+').replace('(0)', '');

/** The number as the server wants it; "" without digits. One typed with its own calling code keeps that. */
export function composeE164(dial: string, typed: string): string {
  const number = plain(typed);
  if (number.startsWith('+')) return number.replace(/[^\d+]/g, '');
  const digits = number.replace(/\D/g, '').replace(/^0+/, '');
  return digits && `+${dial}${digits}`;
}

/** A number typed with "+" that can't become one of an offered region any more. */
export function typedUnsupported(typed: string, closed = NONE): boolean {
  const number = plain(typed);
  const digits = number.replace(/\D/g, '');
  if (!number.startsWith('+') || !digits || digits.startsWith('0')) return false;
  return !pickableDials(closed).some(({ dial }) => digits.startsWith(dial) || dial.startsWith(digits));
}
