import { DEFAULT_CC, DIAL_CODES, type DialRow } from '../phone/callingCodes';
import { findDial, findPickable, pickableDials } from '../phone/phoneNumbers';

type Closed = readonly string[] | undefined;

export function firstCountry(regions: readonly string[], closed: Closed): DialRow {
  for (const region of regions) {
    const found = findPickable(region, closed);
    if (found) return found;
  }
  return findDial(DEFAULT_CC) ?? DIAL_CODES[0];
}

export const openCountry = (chosen: DialRow, closed: Closed): DialRow =>
  findPickable(chosen.cc, closed) ?? pickableDials(closed)[0] ?? chosen;

export function countryOfPhone(phone: string, chosen: DialRow, closed: Closed): DialRow {
  const fitting = pickableDials(closed).filter(({ dial }) => phone.startsWith(`+${dial}`));
  const longest = Math.max(...fitting.map(({ dial }) => dial.length));
  const best = fitting.filter(({ dial }) => dial.length === longest);
  return best.find(({ cc }) => cc === chosen.cc) ?? best[0] ?? chosen;
}
