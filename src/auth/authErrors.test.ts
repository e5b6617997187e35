/*
 * Feeds friendlyAuthError with errors of differing status, message and wait, and checks the
 * sentence that comes out. Expected strings need only occur in the result, while the patterns also
 * fix its start.
 */
import { ApiError } from '@/api/request/apiError';
import { friendlyAuthError } from './authErrors';

const FALLBACK = 'Sign-in failed, please retry';

// Waits round up: 41.2 gives 42 s, and 121 / 60 gives 3 min. The 429 without a wait falls back to
// 60 s, and the 503 shows that the status is looked at before the word "password".
test.each([
  ['a sentence of the server', 400, 'Incorrect or expired verification code', undefined, 'Incorrect code'],
  ['a bare code', 400, 'phone_not_registered', undefined, /^No account uses this number yet/],
  ['too many calls, whatever they say', 429, 'Invalid email', undefined, 'Try again in 60s'],
  ['a wait', 429, 'resend_wait', 41.2, 'Try again in 42s'],
  ['a wait just short of minutes', 429, 'resend_wait', 119, 'Try again in 119s'],
  ['a wait of minutes', 429, 'resend_wait', 121, 'Try again in 3 min'],
  ['no connection', 0, 'Network error: refused', undefined, /^Network connection failed/],
  ['no answer in time', 0, 'Request timed out', undefined, FALLBACK],
  ['a broken server that speaks of a password', 503, 'Invalid password store', undefined, FALLBACK],
  ['a refusal in other words', 401, 'Unauthorized', undefined, 'Incorrect account or password'],
  ['a code that we do not know', 400, 'moon_phase_wrong', undefined, FALLBACK],
])('%s', (_, status, message, retryAfter, sentence) => {
  expect(friendlyAuthError(new ApiError(status, message, null, retryAfter), FALLBACK)).toMatch(sentence);
});
