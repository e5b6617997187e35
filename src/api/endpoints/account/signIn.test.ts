/*
 * Tests the life of a session through the whole API: signing in, invite codes, changing a
 * password, signing out and reading a profile. The recording server hands out prepared answers,
 * and the tests then look at the session and the calls received. Several tests switch accounts
 * while a request is still running, to show that a late answer leaves the new account alone. Each
 * test starts signed out with an invite code saved.
 */
import { refuseWrites } from '@test/device';
import { recordingServer } from '@test/recordingServer';

let api: typeof import('@/api/api').api;
let session: typeof import('@/api/session/session').session;
let referral: typeof import('@/auth/pendingReferral');
const server = recordingServer();
const signedIn = { user: { id: 'ana' }, access_token: 'a', refresh_token: 'r' };

beforeAll(async () => {
  api = require('@/api/api').api;
  session = require('@/api/session/session').session;
  referral = require('@/auth/pendingReferral');
});
beforeEach(async () => {
  await session.clear();
  // Saved anew for each test, since a successful sign-in uses it up.
  await referral.savePendingReferral('ABCD1');
});

test('an invite code is sent with the sign-in, and forgotten once that has succeeded', async () => {
  // The first attempt fails and the second succeeds, so the code must survive the one and vanish
  // after the other.
  server.answer({ status: 400 }, { body: signedIn });
  await expect(api.loginWithGoogle('g')).rejects.toMatchObject({ status: 400 });
  expect(await referral.pendingReferralCode()).toBe('ABCD1');

  await api.loginWithGoogle('g');
  expect(server.received.at(-1)).toBe('POST /login {"token":"g","referral_code":"ABCD1"}');
  expect(session.getUserId()).toBe('ana');
  expect(await referral.pendingReferralCode()).toBeUndefined();
});

test('a sign-in without tokens leaves the device signed out', async () => {
  // The answer names a user but has no tokens. It must not leave a session with that user.
  server.answer({ body: { user: { id: 'ana' } } });
  await expect(api.login('ana', 'pw')).rejects.toThrow('Unexpected answer');
  expect(session.getUserId()).toBeNull();
});

test('signing in and new tokens work on a device without free storage', async () => {
  refuseWrites(() => true);
  server.answer({ body: signedIn }, { body: { access_token: 'a2', refresh_token: 'r2' } });
  await api.login('ana', 'pw');
  await api.setPassword('new', 'pw');
  // Ends the refusal, so that later tests can write again.
  refuseWrites(null);
  // "r2" shows that the tokens from the password change were adopted, not just those of the
  // sign-in.
  expect([session.getUserId(), session.getRefreshToken()]).toEqual(['ana', 'r2']);
});

test('signing out works without the server, and never undoes a new sign-in', async () => {
  await session.setAuth({ id: 'ana' }, 'a', 'r');
  server.answer({ status: 500 });
  await expect(api.logout()).rejects.toMatchObject({ status: 500 });
  // The refresh token is gone although the server answered 500, so the local part doesn't depend
  // on the server.
  expect(session.getRefreshToken()).toBeNull();

  await session.setAuth({ id: 'ana' }, 'a', 'r');
  server.answer({ body: {} });
  // Not awaited, so that ben signs in while ana's sign-out is under way. The request must carry
  // her token "r", not his "s".
  const leaving = api.logout('push');
  await session.setAuth({ id: 'ben' }, 'b', 's');
  await leaving;
  expect(session.getUserId()).toBe('ben');
  expect(server.received.at(-1)).toBe('POST /auth/logout {"refresh_token":"r","push_token":"push"}');
});

test('tokens of a changed password are not used by the next account', async () => {
  await session.setAuth({ id: 'ana' }, 'a', 'r');
  server.answer({ body: { access_token: 'a2', refresh_token: 'r2' } });
  // Started as ana and finished as ben: the answer's "a2" must not replace his "b".
  const changing = api.setPassword('new', 'old');
  await session.setAuth({ id: 'ben' }, 'b', 's');
  await changing;
  expect(session.getAccessToken()).toBe('b');
});

test("refuses another account's profile", async () => {
  await session.setAuth({ id: 'ana' }, 'a', 'r');
  server.answer({ body: { success: true, user: { id: 'ben' } } });
  await expect(api.getProfile({ ownerId: 'ana' })).rejects.toThrow('Invalid profile response');
});
