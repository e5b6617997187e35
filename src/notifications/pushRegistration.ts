import { api } from '@/api/api';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { session } from '@/api/session/session';
import { createQueue } from '@/lib/queue';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { notifications } from '@/platform/system/notifications';
import { ensureNotificationPermission, hasNotificationPermission } from './notificationPermission';

type Attempt = {
  /** Whether the user may be asked to allow notifications. */
  mayAskUser: boolean;
  done: Promise<boolean>;
};

/** Each account gets a new record: a running request compares records to learn whether it is outdated. */
type Registration = { ownerId: string | null; registered: boolean; attempt: Attempt | null };

const unregistered = (ownerId: string | null = null): Registration => ({
  ownerId,
  registered: false,
  attempt: null,
});

let registration = unregistered();
/** Kept after a failed registration, so that signing out still unregisters the token. */
let pushToken: string | null = null;
let registering: Promise<unknown> = Promise.resolve();
let unregistering: Promise<unknown> = Promise.resolve();

/** Stored from sign-out until the server has unregistered the device or the push token is dropped. */
const UNREGISTRATION_KEY = 'duriv.push.leaving';
const runInTurn = createQueue();

/**
 * If the server couldn't unregister the device, drops the push token, so that the next user of the device
 * sees no notifications of the account that signed out.
 */
const dropLeftoverToken = () =>
  runInTurn(async () => {
    if ((await keyValueStorage.getItem(UNREGISTRATION_KEY)) === null) return;
    await notifications.dropPushToken();
    await keyValueStorage.removeItem(UNREGISTRATION_KEY);
  });

const tryToDropLeftoverToken = () => void dropLeftoverToken().catch(() => {});

/** If the last sign-out left a push token behind, drops it now or when the network returns. */
export function finishEarlierSignOut() {
  subscribeNetworkReconnect(tryToDropLeftoverToken);
  tryToDropLeftoverToken();
}

async function register(ownRegistration: Registration, mayAskUser: boolean): Promise<boolean> {
  const isCurrent = () => registration === ownRegistration && session.getUserId() === ownRegistration.ownerId;

  const permitted = await (mayAskUser ? ensureNotificationPermission() : hasNotificationPermission());
  if (!permitted || !isCurrent()) return false;
  await unregistering;
  await dropLeftoverToken();
  const token = await notifications.pushToken();
  if (!token) return false;
  // A request for an earlier account must not reach the server after this one.
  await registering;
  if (!isCurrent()) return false;

  pushToken = token;
  const accessToken = session.getAccessToken();
  if (!accessToken) return false;
  const sent = api.registerPushToken(token, 'android', accessToken);
  registering = sent.catch(() => {});
  await sent;
  if (isCurrent()) ownRegistration.registered = true;
  return ownRegistration.registered;
}

async function registerOnce(mayAskUser: boolean): Promise<boolean> {
  const ownerId = session.getUserId();
  if (!ownerId) return false;
  if (registration.ownerId !== ownerId) registration = unregistered(ownerId);
  const ownRegistration = registration;
  if (ownRegistration.registered) return true;

  const runningAttempt = ownRegistration.attempt;
  if (runningAttempt) {
    if (await runningAttempt.done) return true;
    const canTryAgain = mayAskUser && !runningAttempt.mayAskUser && session.getUserId() === ownerId;
    return canTryAgain && registerOnce(true);
  }
  const attempt: Attempt = { mayAskUser, done: register(ownRegistration, mayAskUser).catch(() => false) };
  ownRegistration.attempt = attempt;
  const result = await attempt.done;
  if (ownRegistration.attempt === attempt) ownRegistration.attempt = null;
  return result;
}

export const requestNotificationPermissionAndRegisterPushToken = () => registerOnce(true);

export const registerForPushToken = async (): Promise<void> => {
  await registerOnce(false);
};

export const isPushRegisteredFor = (userId: string) =>
  registration.registered && registration.ownerId === userId;

export function resetPushRegistrationState() {
  registration = unregistered();
  pushToken = null;
}

export const currentPushToken = () => pushToken;

/** A new registration waits until this has ended. */
export function unregisterForPushToken(): Promise<void> {
  const token = pushToken;
  const accessToken = session.getAccessToken();
  const registeringBefore = registering;
  resetPushRegistrationState();
  const unregister = async () => {
    await keyValueStorage.setItem(UNREGISTRATION_KEY, '1').catch(() => {});
    await registeringBefore;
    // The server can be asked only with a session and the token from this run.
    if (!token || !accessToken) return dropLeftoverToken();
    await api
      .unregisterPushToken(token, accessToken)
      .then(() => keyValueStorage.removeItem(UNREGISTRATION_KEY), dropLeftoverToken);
  };
  const finished = unregister().catch(() => {});
  unregistering = finished;
  return finished;
}
