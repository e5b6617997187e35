/*
 * Checks which gate a failure without an error code leads to, for a reader who is signed out and
 * one who is signed in.
 */
import { ApiError } from '@/api/request/apiError';
import { isShareGateError, shareGateFor } from './shareGate';

const refusal = (status: number, detail?: unknown) => new ApiError(status, 'refused', { detail });

// Refusals with an error code are tested against the local service, in other tests.
test.each([
  ['gone without a code', refusal(410), { kind: 'gone' }, { kind: 'gone' }],
  [
    'not signed in',
    refusal(401),
    { kind: 'ownerOnly', canSignIn: true },
    { kind: 'ownerOnly', canSignIn: true },
  ],
  ['refused', refusal(403), { kind: 'ownerOnly', canSignIn: true }, { kind: 'ownerOnly', canSignIn: false }],
  ['a server error', refusal(502), { kind: 'failed' }, { kind: 'failed' }],
  ['no answer', new TypeError('network'), { kind: 'failed' }, { kind: 'failed' }],
])('%s', (_, failure, signedOut, signedIn) => {
  // A 401 offers the sign-in even to a signed-in user; a 403 doesn't.
  expect([shareGateFor(failure, false), shareGateFor(failure, true)]).toEqual([signedOut, signedIn]);
  // Without a known code, a failure never counts as a refusal of the whole share.
  expect(isShareGateError(failure)).toBe(false);
});
