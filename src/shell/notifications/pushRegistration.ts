import { api } from '@/api/api';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { session } from '@/api/session/session';
import { createQueue } from '@/lib/queue';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { notifications } from '@/platform/system/notifications';
import { ensureNotificationPermission, hasNotificationPermission } from './notificationPermission';

type Attempt = { ownerId: string; asks: boolean; done: Promise<boolean> };

/** A change of account or a reset starts a new record. */
type Registration = { ownerId: string | null; registered: boolean; attempt: Attempt | null };

const none = (ownerId: string | null = null): Registration => ({ ownerId, registered: false, attempt: null });

let registration = none();
/** Kept after a failed registration, so that signing out still unregisters the token. */
let pushToken: string | null = null;
let registering: Promise<unknown> = Promise.resolve();
let unregistering: Promise<unknown> = Promise.resolve();

/** Stored until the server has unregistered the device, or can't reach it any more. */
const LEAVING_KEY = 'duriv.push.leaving';
const inTurn = createQueue();

/**
 * Drops the push token: otherwise the next user of the device would see notifications of the account that
 * signed out.
 */
const endLeaving = () =>
  inTurn(async () => {
    if ((await keyValueStorage.getItem(LEAVING_KEY)) === null) return;
    await notifications.dropPushToken();
    await keyValueStorage.removeItem(LEAVING_KEY);
  });

/** After a sign-out without a network, unregisters the device as soon as the network is back. */
export function followLeaving() {
  const end = () => void endLeaving().catch(() => {});
  subscribeNetworkReconnect(end);
  end();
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
  const attempt: Attempt = { ownerId, asks, done: register(mine, asks).catch(() => false) };
  mine.attempt = attempt;
  const result = await attempt.done;
  if (mine.attempt === attempt) mine.attempt = null;
  return result;
}

/** True if the server can send notifications to this device. May ask the user for permission. */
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

/** A registration that starts in the meantime waits for this. */
export function unregisterForPushToken(): Promise<void> {
  const token = pushToken;
  const accessToken = session.getAccessToken();
  const before = registering;
  resetPushRegistrationState();
  const leave = async () => {
    await keyValueStorage.setItem(LEAVING_KEY, '1').catch(() => {});
    await before;
    // Without a session, or with a token from an earlier run, the server can't be asked.
    if (!token || !accessToken) return endLeaving();
    await api
      .unregisterPushToken(token, accessToken)
      .then(() => keyValueStorage.removeItem(LEAVING_KEY), endLeaving);
  };
  const done = leave().catch(() => {});
  unregistering = done;
  return done;
}
