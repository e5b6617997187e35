/*
 * Checks the text shown after a phone number was verified, for credits, a trial, zero credits and
 * no offer. None of these cases may count as withheld.
 */
import { t } from '@/i18n/translation';
import { earnedText, withheldReason } from './contactChange';

test.each([
  ['credits', { state: 'released', credits: 1500 }, 'Phone number verified. 1,500 credits added'],
  ['a trial', { state: 'released', trial: true }, 'Phone verified. Your free week of Standard is on.'],
  ['nothing', { state: 'released', credits: 0 }, ''],
  ['no offer', undefined, ''],
])('after the verification of a phone number: %s', (_, free_credits, text) => {
  // The language "en" passed below groups 1500 as "1,500".
  const change = { id: '1', free_credits };
  expect(withheldReason(change)).toBeUndefined();
  expect(earnedText(change, t, 'en')).toBe(text);
});
