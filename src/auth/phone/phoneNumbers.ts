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

/**
 * Digits, maybe behind a plus sign. People also write wide digits, "00" for that sign, and in brackets the zero that is only
 * for calls at home. Copied numbers begin with signs that nobody sees.
 */
const plain = (typed: string) =>
  typed
    .normalize('NFKC')
    .replace('(0)', '')
    .replace(/[^\d+]/g, '')
    .replace(/^00/, '+');

/** No words, names or addresses, but the digits of a number, however they are parted. */
export const isPhoneNumber = (typed: string) =>
  /^(?:[\s\p{Cf}\p{Pd}()./+]*\d){5,15}[\s\p{Cf}\p{Pd}().]*$/u.test(typed.normalize('NFKC'));

export const hasCallingCode = (typed: string) => plain(typed).startsWith('+');

/** "+44 020…". Italian numbers keep their zero. */
const HOME_ZERO = new RegExp(
  `^(\\+(?:${DIAL_CODES.filter(({ cc }) => cc !== 'IT')
    .map(({ dial }) => dial)
    .join('|')}))0+`,
);

/** What people dial first at home. Russians begin with an 8, as some of their numbers do: only a long one has it to spare. */
const homePrefix = (dial: string) => (dial === '7' ? /^(?:0+|8(?=\d{10}))/ : /^0+/);

/** The number as the server wants it; "" without digits. One typed with its own calling code keeps that. */
export function composeE164(dial: string, typed: string): string {
  const number = plain(typed);
  if (number.startsWith('+')) return number.replace(HOME_ZERO, '$1');
  const digits = number.replace(/\D/g, '').replace(homePrefix(dial), '');
  const longest = DIAL_CODES.find((row) => row.dial === dial)?.longest ?? digits.length;
  // "1 415 555 0102": browsers fill in the calling code without its sign, and Americans say it, too.
  const hasDial = digits.length > longest && digits.startsWith(dial);
  return hasDial ? composeE164(dial, `+${digits}`) : digits && `+${dial}${digits}`;
}

/** A number typed with "+" that can't become one of an offered region any more. */
export function typedUnsupported(typed: string, closed = NONE): boolean {
  const number = plain(typed);
  const digits = number.replace(/\D/g, '');
  if (!number.startsWith('+') || !digits || digits.startsWith('0')) return false;
  return !pickableDials(closed).some(({ dial }) => digits.startsWith(dial) || dial.startsWith(digits));
}
