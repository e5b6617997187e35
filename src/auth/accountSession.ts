import { api } from '@/api/api';
import type { AccountSecurityInfo } from '@/api/endpoints/account/accountDetails';
import { restoreApiOrigin } from '@/api/origins/originProber';
import { answered } from '@/api/request/answered';
import { subscribeAuthInvalidated } from '@/api/request/tokens/tokenLifecycle';
import { session, type User } from '@/api/session/session';
import { t } from '@/i18n/translation';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { deviceNotices } from './deviceNotices';
import { finishPurges, forgetUnsentWork, purgeAccountCaches } from './purgeAccountCaches';
import { googleSignIn, googleSignOut } from './social/googleSignIn';

/** What an update carries over its restart: the drafts and the open page of the account. */
const CARRIED_OVER_KEYS = ['duriv.update.drafts', 'duriv.update.resumeRoute'];

type Published = {
  /** The signed-in account, shown only once nothing of the one before is left. */
  user: User | null;
  /** The stored sign-in hasn't been read yet. */
  initializing: boolean;
};

const published = createStore<Published>({ user: null, initializing: true });

export const usePublishedAccount = () => published.use();

const publish = (user: User | null) => published.set({ ...published.get(), user });

/** Changes the published account only while it is still the same person's. */
function publishIfOwner(ownerId: string, change: (user: User) => User) {
  const { user } = published.get();
  if (user?.id === ownerId) publish(change(user));
}

/** Some platforms keep a sign-in when the app is removed. This one doesn't. */
export const dropSessionFromEarlierInstall = async () => {};

export async function restoreAccount(): Promise<void> {
  try {
    await restoreApiOrigin().catch(() => {});
    await dropSessionFromEarlierInstall();
    await finishPurges();
    publish(await session.load());
  } finally {
    published.set({ ...published.get(), initializing: false });
  }
}

const forgetWritings = (ownerId: string) =>
  Promise.allSettled([forgetUnsentWork(ownerId), keyValueStorage.removeMany(CARRIED_OVER_KEYS)]);

/**
 * The server has ended the session. Messages that wait to be sent stay for the next sign-in. `tellUser` is called
 * only when somebody was using the account: late answers after a sign-out end up here as well.
 */
export const followInvalidation = (tellUser: (why: string) => void) =>
  subscribeAuthInvalidated(() => {
    const { user } = published.get();
    if (user) tellUser(t('errors.session'));
    publish(null);
    void deviceNotices().unregisterPush();
    void purgeAccountCaches();
  });

async function makeRoom(): Promise<void> {
  // One that waits from an earlier run would take what the account writes from now on.
  await finishPurges();
  await purgeAccountCaches();
}

async function enter(signingIn: Promise<{ user: User }>): Promise<User> {
  const { user } = await signingIn;
  await makeRoom();
  // Somebody may have signed out, or the profile may have changed, while the caches were emptied.
  const current = session.getUser();
  publish(current);
  return current ?? user;
}

export const signIn = (account: string, password: string) => enter(api.login(account.trim(), password));

export const signInWithPhone = (phone: string, code: string) =>
  enter(api.loginWithPhone(phone.trim(), code.trim()));

export const signInWithEmailCode = (email: string, code: string) =>
  enter(api.loginWithEmailCode(email.trim(), code.trim()));

export async function signInWithGoogle(): Promise<void> {
  await enter(api.loginWithGoogle(await googleSignIn()));
}

/** Publishes the account that a call of its own has just signed in. */
export async function refreshFromSession(): Promise<void> {
  await makeRoom();
  publish(await session.load());
}

/** Leaves nothing of the account on the device, whether or not the server can be reached. Never fails. */
export async function signOut(): Promise<void> {
  const notices = deviceNotices();
  const ownerId = session.getUserId();
  // Each takes the tokens it needs now, before the session is cleared.
  const pushToken = notices.pushToken();
  void Promise.allSettled([notices.unregisterPush(), api.logout(pushToken), googleSignOut()]);
  publish(null);
  await Promise.allSettled([session.clear(), purgeAccountCaches(), ownerId && forgetWritings(ownerId)]);
}

export async function deleteAccount(ownerId: string): Promise<void> {
  await answered(() => api.deleteAccount({ ownerId }));
  if (session.getUserId() === ownerId) await signOut();
}

/** Account details that a change of contact, password or name has altered. */
export async function updateAccountDetails(ownerId: string, details: AccountSecurityInfo): Promise<void> {
  const user = session.getUser();
  if (user?.id !== ownerId) return;
  const { account_id, username, phone, email, has_password } = details;
  const changed = { account_id, username, phone, email, has_password };
  if (await session.setUser({ ...user, ...changed }, ownerId)) {
    publishIfOwner(ownerId, (shown) => ({ ...shown, ...changed }));
  }
}

/** The signed-in user with a newer profile; null when somebody else is signed in by now. */
function withProfile(ownerId: string, profile: User): User | null {
  const user = session.getUser();
  return user?.id === ownerId && profile.id === ownerId ? { ...user, ...profile } : null;
}

/** False when somebody else is signed in by now. */
export async function applyProfile(ownerId: string, profile: User): Promise<boolean> {
  const merged = withProfile(ownerId, profile);
  if (!merged || !(await session.setUser(merged, ownerId))) return false;
  publishIfOwner(ownerId, () => merged);
  return true;
}

/** `image` is a data address; the empty text takes the picture away. */
export async function setupProfile(ownerId: string, name?: string, image?: string): Promise<User> {
  const merged = withProfile(ownerId, await api.setupProfile(name, image, { ownerId }));
  // The profile is saved, whether or not this device can store its copy.
  const isTheirs =
    merged && (await session.setUser(merged, ownerId).catch(() => session.getUserId() === ownerId));
  if (!isTheirs) throw new Error('Session changed');
  publishIfOwner(ownerId, () => merged);
  return merged;
}
