import { isRecord } from '@/lib/isRecord';
import { createQueue } from '@/lib/queue';
import { secureStorage } from '@/platform/storage/secureStorage';
import { readUser, type User } from './user';

export type { User } from './user';

const USER_KEY = 'duriv.session.user';
const ACCESS_KEY = 'duriv.session.access';
const REFRESH_KEY = 'duriv.session.refresh';

type Session = { user: User | null; access: string | null; refresh: string | null };
const signedOut: Session = { user: null, access: null, refresh: null };

/** The session is read from memory only. Storage is written afterwards, one write at a time. */
let current = signedOut;
/** Increases with each change. */
let epoch = 0;
const runInTurn = createQueue();

function update(next: Partial<Session>) {
  epoch += 1;
  current = { ...current, ...next };
}

const writeStored = (values: Readonly<Record<string, string | null>>) =>
  runInTurn(async () => {
    const results = await Promise.allSettled(
      Object.entries(values).map(([key, value]) =>
        value === null ? secureStorage.removeItem(key) : secureStorage.setItem(key, value),
      ),
    );
    noteTeamCarry();
    for (const result of results) if (result.status === 'rejected') throw result.reason;
  });

async function readStored(): Promise<Session> {
  const [stored, access, refresh] = await Promise.all(
    [USER_KEY, ACCESS_KEY, REFRESH_KEY].map((key) => secureStorage.getItem(key)),
  );
  const user = stored ? readUser(JSON.parse(stored)) : null;
  // Tokens without a user remain when the device had no room for the whole sign-in.
  return user ? { user, access: access ?? null, refresh: refresh ?? null } : signedOut;
}

export const session = {
  getUser: () => current.user,
  getUserId: () => current.user?.id ?? null,
  getAccessToken: () => current.access,
  getRefreshToken: () => current.refresh,

  /** A sign-in in memory wins over the stored one: it is newer, and missing in storage if the device is full. */
  async load(): Promise<User | null> {
    const startedAt = epoch;
    await teamCarryReady();
    await runInTurn(async () => {
      // The session is loaded twice at each start, and phones take long to decrypt it.
      if (current.user) return;
      // If the storage can't be read, the app starts signed out and leaves the storage unchanged.
      const stored = await readStored().catch(() => signedOut);
      if (epoch === startedAt && !current.user) current = stored;
    });
    noteTeamCarry();
    return current.user;
  },

  async setAuth(user: User, access: string, refresh: string): Promise<void> {
    update({ user, access, refresh });
    await writeStored({ [USER_KEY]: JSON.stringify(user), [ACCESS_KEY]: access, [REFRESH_KEY]: refresh });
  },

  /** Returns false and changes nothing if another account is signed in. */
  async setUser(user: User, expectedId: string = user.id): Promise<boolean> {
    const previous = current.user;
    if (previous?.id !== expectedId || user.id !== expectedId) return false;
    update({ user });
    try {
      await writeStored({ [USER_KEY]: JSON.stringify(user) });
    } catch (error) {
      if (current.user === user) current = { ...current, user: previous };
      throw error;
    }
    return current.user === user;
  },

  async setTokens(access: string, refresh: string): Promise<void> {
    update({ access, refresh });
    // The refresh token comes first: if the app ends between the two writes, it can still get a new access
    // token.
    await writeStored({ [REFRESH_KEY]: refresh, [ACCESS_KEY]: access });
  },

  /** Reads the tokens that another browser window has stored after it used the same refresh token. */
  async readNewTokens(usedRefreshToken: string): Promise<void> {
    const { user, access, refresh } = await runInTurn(readStored).catch(() => signedOut);
    if (refresh && user?.id === current.user?.id && current.refresh === usedRefreshToken)
      update({ access, refresh });
  },

  async clear(): Promise<void> {
    update(signedOut);
    await writeStored({ [USER_KEY]: null, [ACCESS_KEY]: null, [REFRESH_KEY]: null });
  },

  /** True if the token's expiry can't be read. */
  accessExpiringSoon(marginSeconds = 90): boolean {
    const expiry = expiryOf(current.access);
    return expiry === null || Date.now() / 1000 >= expiry - marginSeconds;
  },
};

function expiryOf(token: string | null): number | null {
  const payload = token?.split('.')[1];
  if (!payload) return null;
  try {
    const base64 = payload.replaceAll('-', '+').replaceAll('_', '/');
    const claims: unknown = JSON.parse(atob(base64.padEnd(Math.ceil(base64.length / 4) * 4, '=')));
    return isRecord(claims) && typeof claims.exp === 'number' ? claims.exp : null;
  } catch {
    return null;
  }
}

const nothingToCarry = Promise.resolve();
/** On other platforms the app waits here to take over the sign-in of a sister app. */
export const teamCarryReady = () => nothingToCarry;
/** Called after every change of the stored session. Like `teamCarryReady`, it has no effect here. */
export const noteTeamCarry = () => {};

/** Nothing to reset: requests cache nothing about an account. */
export const resetClientCaches = () => {};
