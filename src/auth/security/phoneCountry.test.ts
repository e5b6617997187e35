/*
 * Checks which country is chosen for a phone number and which one replaces a closed country.
 */
import { findDial } from '../phone/phoneNumbers';
import { countryOfPhone, firstOpenCountry, selectableCountry } from './phoneCountry';

const country = (cc: string) => findDial(cc) ?? firstOpenCountry([], []);

// In the last row no open country fits +7, so the preferred CN is returned even though its own
// code does not match the number.
test.each([
  ['Canada stays for +1', '+14155550101', 'CA', [], 'CA'],
  ['another choice gives way to the first with +1', '+14155550101', 'CN', [], 'US'],
  ['the longer code wins', '+85291234567', 'US', [], 'HK'],
  ['a closed code is not offered', '+79161234567', 'CN', ['7'], 'CN'],
])('the country of a number: %s', (_, phone, chosen, closed, expected) => {
  expect(countryOfPhone(phone, country(chosen), closed).cc).toBe(expected);
});

// The empty region is unknown and RU is closed through 7, so the lower-case "us" is the first
// match.
test('the first country is one that can be chosen', () => {
  expect(firstOpenCountry(['', 'RU', 'us'], ['7']).cc).toBe('US');
  expect(firstOpenCountry(['XX'], []).cc).toBe('CN');
  expect(selectableCountry(country('CN'), ['86']).cc).toBe('HK');
});
