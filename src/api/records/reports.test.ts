/*
 * Checks which reasons and details make a report; 1000 spaces and an x are refused, since the
 * length counts before trimming.
 */
import { normalizeReportSubmission } from './reports';

test.each([
  ['other', '  ', { reason: 'other' }],
  ['fraud', ' fake shop ', { reason: 'fraud', details: 'fake shop' }],
  ['fraud', null, { reason: 'fraud' }],
  ['fraud', `${' '.repeat(1000)}x`, null],
  ['boring', 'x', null],
  ['fraud', 7, null],
])('a report for %s', (reason, details, expected) => {
  expect(normalizeReportSubmission(reason, details)).toEqual(expected);
});
