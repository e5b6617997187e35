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

/** An empty list from the server closes no region; a missing list means the default. */
export const closedDialsOf = (region: { closed_dials?: readonly string[] | null } | null | undefined) =>
  region?.closed_dials ?? DEFAULT_CLOSED_DIALS;

/** Two regional indicator symbols are drawn as one flag. */
const REGIONAL_SYMBOL = 0x1f1e6 - 'A'.charCodeAt(0);

export const flagForRegion = (cc: string) =>
  cc
    .toUpperCase()
    .replace(/[A-Z]/g, (letter) => String.fromCodePoint(REGIONAL_SYMBOL + letter.charCodeAt(0)));

/**
 * Keeps digits and a leading "+". Also accepts wide digits, "00" for "+", the "(0)" in "+44 (0)20" and the
 * invisible characters at the start of copied numbers.
 */
const digitsAndPlus = (typed: string) =>
  typed
    .normalize('NFKC')
    .replace('(0)', '')
    .replace(/[^\d+]/g, '')
    .replace(/^00/, '+');

/** 5 to 15 digits with spaces and punctuation between them: "+1 (415) 555-0102". */
export const isPhoneNumber = (typed: string) =>
  /^(?:[\s\p{Cf}\p{Pd}()./+]*\d){5,15}[\s\p{Cf}\p{Pd}().]*$/u.test(typed.normalize('NFKC'));

export const hasCallingCode = (typed: string) => digitsAndPlus(typed).startsWith('+');

/** The trunk zero in "+44 020…" is only for calls within the country. Italian numbers keep it. */
const TRUNK_ZERO = new RegExp(
  `^(\\+(?:${DIAL_CODES.filter(({ cc }) => cc !== 'IT')
    .map(({ dial }) => dial)
    .join('|')}))0+`,
);

/**
 * The prefix for calls within the country. Russia uses 8, but some Russian numbers begin with 8, so an 8 is
 * removed only from numbers with 11 digits.
 */
const trunkPrefix = (dial: string) => (dial === '7' ? /^(?:0+|8(?=\d{10}))/ : /^0+/);

/** The number in E.164 format; "" if `typed` has no digits. A typed calling code has precedence over `dial`. */
export function composeE164(dial: string, typed: string): string {
  const number = digitsAndPlus(typed);
  if (number.startsWith('+')) return number.replace(TRUNK_ZERO, '$1');
  const digits = number.replace(/\D/g, '').replace(trunkPrefix(dial), '');
  const longest = DIAL_CODES.find((row) => row.dial === dial)?.longest ?? digits.length;
  // Browsers fill in "1 415 555 0102", with the calling code but without "+".
  const includesCallingCode = digits.length > longest && digits.startsWith(dial);
  return includesCallingCode ? composeE164(dial, `+${digits}`) : digits && `+${dial}${digits}`;
}

/** Whether the number begins with a calling code that isn't in the list or is closed. */
export function typedUnsupported(typed: string, closed = NONE): boolean {
  const number = digitsAndPlus(typed);
  const digits = number.replace(/\D/g, '');
  if (!number.startsWith('+') || !digits || digits.startsWith('0')) return false;
  return !pickableDials(closed).some(({ dial }) => digits.startsWith(dial) || dial.startsWith(digits));
}
