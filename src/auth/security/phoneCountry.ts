import { DEFAULT_CC, DIAL_CODES, type DialRow } from '../phone/callingCodes';
import { findDial, findPickable, pickableDials } from '../phone/phoneNumbers';

type ClosedDials = readonly string[] | undefined;

export function firstOpenCountry(regions: readonly string[], closedDials: ClosedDials): DialRow {
  for (const region of regions) {
    const found = findPickable(region, closedDials);
    if (found) return found;
  }
  return findDial(DEFAULT_CC) ?? DIAL_CODES[0];
}

/** The chosen country, or another one if the server has closed it meanwhile. */
export const selectableCountry = (chosen: DialRow, closedDials: ClosedDials): DialRow =>
  findPickable(chosen.cc, closedDials) ?? pickableDials(closedDials)[0] ?? chosen;

/** `preferred` decides between countries with the same calling code, such as the United States and Canada. */
export function countryOfPhone(phone: string, preferred: DialRow, closedDials: ClosedDials): DialRow {
  const fitting = pickableDials(closedDials).filter(({ dial }) => phone.startsWith(`+${dial}`));
  const longest = Math.max(...fitting.map(({ dial }) => dial.length));
  const best = fitting.filter(({ dial }) => dial.length === longest);
  return best.find(({ cc }) => cc === preferred.cc) ?? best[0] ?? preferred;
}
