/*
 * Checks the session against a test storage: what a sign-in writes, what a restart reads back, and
 * who wins when loading, account changes and sign-outs overlap. The session lives in module memory
 * and outlasts a test, so the hook before each test empties both storage and memory.
 */
import { refuseWrites } from '@test/device';
import { resetSecureStorage, secureStorage, storedSecrets } from '@test/platform/storage/secureStorage';
import { session } from './session';

const anna = { id: 'anna', name: 'Anna' };
const ben = { id: 'ben', name: 'Ben' };

beforeEach(async () => {
  // A refusal left by an earlier test goes first, because `clear` rethrows a failed storage call.
  refuseWrites(null);
  resetSecureStorage();
  await session.clear();
});

test('a restart keeps the sign-in and all fields of the account', async () => {
  const user = { ...anna, tier: 'pro' };
  await session.setAuth(user, 'access', 'refresh');
  // Copied before `clear`, which empties memory and storage. Putting the copy back gives the state
  // after a restart.
  const kept = storedSecrets();
  await session.clear();
  expect(storedSecrets()).toEqual({});
  resetSecureStorage(kept);
  expect(await session.load()).toEqual(user);
  expect([session.getAccessToken(), session.getRefreshToken()]).toEqual(['access', 'refresh']);
});

test('the start reads the stored sign-in until it has it, and no further time', async () => {
  resetSecureStorage({ 'duriv.session.user': JSON.stringify(anna) });
  // Fails one read of the first load, which then yields null. The second load reads again and
  // finds Anna; the third sees her in memory and reads nothing.
  const read = jest.spyOn(secureStorage, 'getItem').mockRejectedValueOnce(new Error('Keystore is busy'));
  const users = await Promise.all([session.load(), session.load(), session.load()]);
  expect(users).toEqual([null, anna, anna]);
  // Account, access and refresh token, twice.
  expect(read).toHaveBeenCalledTimes(6);
});

test('a sign-in made while the storage is being read wins', async () => {
  await session.setAuth(anna, 'a', 'a');
  // `load` yields at its first await, so `setAuth` puts Ben in memory before the queued part of
  // the load runs.
  const loading = session.load();
  const signedIn = session.setAuth(ben, 'b', 'b');
  expect(await loading).toEqual(ben);
  await signedIn;
  expect(session.getUserId()).toBe('ben');
});

test.each([
  ['not JSON', '{'],
  ['no account', '{"name":"Anna"}'],
  ['missing', ''],
])('a stored account that is %s leaves the app signed out', async (_, user) => {
  resetSecureStorage({ 'duriv.session.user': user, 'duriv.session.access': 'access' });
  expect(await session.load()).toBeNull();
  expect(session.getAccessToken()).toBeNull();
});

describe('changes of the account record', () => {
  beforeEach(() => session.setAuth(anna, 'access', 'refresh'));
  const renamed = { ...anna, name: 'Anne' };

  test('reach the storage', async () => {
    expect(await session.setUser(renamed)).toBe(true);
    expect(JSON.parse(storedSecrets()['duriv.session.user'] ?? '')).toEqual(renamed);
  });

  test('are never applied to another account', async () => {
    expect(await session.setUser(ben)).toBe(false);
    expect(await session.setUser(renamed, 'ben')).toBe(false);
    expect(session.getUser()).toBe(anna);
  });

  test('made before a sign-out do not bring the account back', async () => {
    // The sign-out empties memory at once and queues its removals behind this write. When the
    // write ends, the renamed user is no longer current, hence false.
    const change = session.setUser(renamed);
    const end = session.clear();
    expect(await change).toBe(false);
    await end;
    expect(session.getUser()).toBeNull();
    expect(storedSecrets()).toEqual({});
  });

  test('are undone when they can’t be stored', async () => {
    refuseWrites((key) => key === 'duriv.session.user');
    await expect(session.setUser(renamed)).rejects.toThrow();
    expect(session.getUser()).toBe(anna);
  });
});

/**
 * Base64url has no padding and uses `-` and `_`, so `expiryOf` must restore both before decoding.
 */
const tokenWith = (claims: unknown) =>
  ['head', Buffer.from(JSON.stringify(claims)).toString('base64url'), 'sign'].join('.');
const inSeconds = (seconds: number) => Math.floor(Date.now() / 1000) + seconds;

// With the default margin of 90 seconds, 60 seconds left counts as expiring and 120 doesn't.
test.each([
  ['soon', tokenWith({ exp: inSeconds(60) }), true],
  ['later', tokenWith({ exp: inSeconds(120), name: 'ÿ>?~' }), false],
  ['unknown', tokenWith({ exp: 'never' }), true],
  ['of a token without content', 'opaque', true],
])('the access token expires: %s', async (_, token, expiring) => {
  await session.setTokens(token, 'refresh');
  expect(session.accessExpiringSoon()).toBe(expiring);
});
