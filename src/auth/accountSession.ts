import { api } from '@/api/api';
import type { AccountSecurityInfo } from '@/api/endpoints/account/accountDetails';
import { restoreApiOrigin } from '@/api/origins/originProber';
import { retryOnce } from '@/api/request/lostAnswers';
import { subscribeAuthInvalidated } from '@/api/request/tokens/tokenLifecycle';
import { session, type User } from '@/api/session/session';
import { deleteIncognitoChatsNow } from '@/cache/deleteIncognitoChats';
import { undeletedIncognitoIds } from '@/cache/incognitoChats';
import { t } from '@/i18n/translation';
import { createStore } from '@/lib/store';
import { deviceNotifications } from './deviceNotifications';
import { finishPurges, forgetUnsentWork, purgeAccountCaches } from './purgeAccountCaches';
import { googleSignIn, googleSignOut } from './social/googleSignIn';

type Published = {
  /** Set only after the previous account's caches have been emptied. */
  user: User | null;
  initializing: boolean;
};

const published = createStore<Published>({ user: null, initializing: true });

export const usePublishedAccount = () => published.use();

const publish = (user: User | null) => published.set({ ...published.get(), user });

function publishIfOwner(ownerId: string, change: (user: User) => User) {
  const { user } = published.get();
  if (user?.id === ownerId) publish(change(user));
}

export async function restoreAccount(): Promise<void> {
  try {
    await restoreApiOrigin().catch(() => {});
    await finishPurges();
    publish(await session.load());
  } finally {
    published.set({ ...published.get(), initializing: false });
  }
}

/**
 * Signs out on this device when the server has ended the session. Unsent messages stay for the next sign-in.
 * Late responses after a sign-out also end up here; `tellUser` isn't called for them.
 */
export const watchSessionEnd = (tellUser: (why: string) => void) =>
  subscribeAuthInvalidated(() => {
    const { user } = published.get();
    if (user) tellUser(t('errors.session'));
    publish(null);
    void deviceNotifications().unregisterPush();
    void purgeAccountCaches();
  });

async function clearPreviousAccount(): Promise<void> {
  // A purge that the last app run left unfinished must end first; later it would delete the new account's
  // data.
  await finishPurges();
  await purgeAccountCaches();
}

async function finishSignIn(signingIn: Promise<{ user: User }>): Promise<User> {
  const { user } = await signingIn;
  await clearPreviousAccount();
  // While the caches were being emptied, the user may have signed out or the profile may have changed.
  const current = session.getUser();
  publish(current);
  return current ?? user;
}

export const signIn = (account: string, password: string) =>
  finishSignIn(api.login(account.trim(), password));

export const signInWithPhone = (phone: string, code: string) =>
  finishSignIn(api.loginWithPhone(phone.trim(), code.trim()));

export const signInWithEmailCode = (email: string, code: string) =>
  finishSignIn(api.loginWithEmailCode(email.trim(), code.trim()));

export async function signInWithGoogle(): Promise<void> {
  await finishSignIn(api.loginWithGoogle(await googleSignIn()));
}

/** For requests that sign the user in on the server, such as a password reset. */
export async function refreshFromSession(): Promise<void> {
  await clearPreviousAccount();
  publish(await session.load());
}

export async function signOut(): Promise<void> {
  if (undeletedIncognitoIds.size) await deleteIncognitoChatsNow();
  await endSession();
}

async function endSession(): Promise<void> {
  const notifications = deviceNotifications();
  const ownerId = session.getUserId();
  // These requests read the tokens synchronously, before `session.clear()` below.
  const pushToken = notifications.pushToken();
  void Promise.allSettled([notifications.unregisterPush(), api.logout(pushToken), googleSignOut()]);
  publish(null);
  await Promise.allSettled([session.clear(), purgeAccountCaches(), ownerId && forgetUnsentWork(ownerId)]);
}

export async function deleteAccount(ownerId: string): Promise<void> {
  await retryOnce(() => api.deleteAccount({ ownerId }));
  if (session.getUserId() === ownerId) await endSession();
}

export async function updateAccountDetails(ownerId: string, details: AccountSecurityInfo): Promise<void> {
  const user = session.getUser();
  if (user?.id !== ownerId) return;
  const { account_id, username, phone, email, has_password } = details;
  const changed = { account_id, username, phone, email, has_password };
  if (await session.setUser({ ...user, ...changed }, ownerId)) {
    publishIfOwner(ownerId, (shown) => ({ ...shown, ...changed }));
  }
}

function mergeProfile(ownerId: string, profile: User): User | null {
  const user = session.getUser();
  return user?.id === ownerId && profile.id === ownerId ? { ...user, ...profile } : null;
}

/** Returns false if another account has signed in meanwhile. */
export async function applyProfile(ownerId: string, profile: User): Promise<boolean> {
  const merged = mergeProfile(ownerId, profile);
  if (!merged || !(await session.setUser(merged, ownerId))) return false;
  publishIfOwner(ownerId, () => merged);
  return true;
}

/** `image` is a data URI; "" removes the picture. */
export async function setupProfile(ownerId: string, name?: string, image?: string): Promise<User> {
  const merged = mergeProfile(ownerId, await api.setupProfile(name, image, { ownerId }));
  // The server has saved the profile, so a failure to store it on this device doesn't matter.
  const isSameAccount =
    merged && (await session.setUser(merged, ownerId).catch(() => session.getUserId() === ownerId));
  if (!isSameAccount) throw new Error('Session changed');
  publishIfOwner(ownerId, () => merged);
  return merged;
}
