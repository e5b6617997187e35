import { api } from '@/api/api';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { session } from '@/api/session/session';
import { createQueue } from '@/lib/queue';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { notifications } from '@/platform/system/notifications';
import { ensureNotificationPermission, hasNotificationPermission } from './notificationPermission';

/** `asks`: the user may be asked for permission. */
type Attempt = { asks: boolean; done: Promise<boolean> };

/** Each account gets a new record: a running request compares records to learn whether it is outdated. */
type Registration = { ownerId: string | null; registered: boolean; attempt: Attempt | null };

const none = (ownerId: string | null = null): Registration => ({ ownerId, registered: false, attempt: null });

let registration = none();
/** Kept after a failed registration, so that signing out still unregisters the token. */
let pushToken: string | null = null;
let registering: Promise<unknown> = Promise.resolve();
let unregistering: Promise<unknown> = Promise.resolve();

/** Set from sign-out until the server has unregistered the device or the push token is dropped. */
const LEAVING_KEY = 'duriv.push.leaving';
const inTurn = createQueue();

/**
 * Drops the push token, so that the next user of the device sees no notifications of the account that signed
 * out.
 */
const endLeaving = () =>
  inTurn(async () => {
    if ((await keyValueStorage.getItem(LEAVING_KEY)) === null) return;
    await notifications.dropPushToken();
    await keyValueStorage.removeItem(LEAVING_KEY);
  });

const tryToEndLeaving = () => void endLeaving().catch(() => {});

/** If the last sign-out left a push token behind, drops it now or when the network returns. */
export function finishEarlierSignOut() {
  subscribeNetworkReconnect(tryToEndLeaving);
  tryToEndLeaving();
}

async function register(mine: Registration, asks: boolean): Promise<boolean> {
  const isCurrent = () => registration === mine && session.getUserId() === mine.ownerId;

  const permitted = await (asks ? ensureNotificationPermission() : hasNotificationPermission());
  if (!permitted || !isCurrent()) return false;
  await unregistering;
  await endLeaving();
  const token = await notifications.pushToken();
  if (!token) return false;
  await registering;
  if (!isCurrent()) return false;

  pushToken = token;
  const accessToken = session.getAccessToken();
  if (!accessToken) return false;
  const sent = api.registerPushToken(token, 'android', accessToken);
  registering = sent.catch(() => {});
  await sent;
  if (isCurrent()) mine.registered = true;
  return mine.registered;
}

async function start(asks: boolean): Promise<boolean> {
  const ownerId = session.getUserId();
  if (!ownerId) return false;
  if (registration.ownerId !== ownerId) registration = none(ownerId);
  const mine = registration;
  if (mine.registered) return true;

  const running = mine.attempt;
  if (running) {
    if (await running.done) return true;
    return asks && !running.asks && session.getUserId() === ownerId ? start(true) : false;
  }
  const attempt: Attempt = { asks, done: register(mine, asks).catch(() => false) };
  mine.attempt = attempt;
  const result = await attempt.done;
  if (mine.attempt === attempt) mine.attempt = null;
  return result;
}

export const requestNotificationPermissionAndRegisterPushToken = () => start(true);

export const registerForPushToken = async (): Promise<void> => {
  await start(false);
};

export const isPushRegisteredFor = (userId: string) =>
  registration.registered && registration.ownerId === userId;

export function resetPushRegistrationState() {
  registration = none();
  pushToken = null;
}

export const currentPushToken = () => pushToken;

/** A new registration waits until this has ended. */
export function unregisterForPushToken(): Promise<void> {
  const token = pushToken;
  const accessToken = session.getAccessToken();
  const before = registering;
  resetPushRegistrationState();
  const leave = async () => {
    await keyValueStorage.setItem(LEAVING_KEY, '1').catch(() => {});
    await before;
    // The server can be asked only with a session and the token from this run.
    if (!token || !accessToken) return endLeaving();
    await api
      .unregisterPushToken(token, accessToken)
      .then(() => keyValueStorage.removeItem(LEAVING_KEY), endLeaving);
  };
  const done = leave().catch(() => {});
  unregistering = done;
  return done;
}
