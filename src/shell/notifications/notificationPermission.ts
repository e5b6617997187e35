import { t } from '@/i18n/translation';
import { appState } from '@/platform/system/appState';
import { notifications } from '@/platform/system/notifications';

export const CHANNEL_ID = 'reminders';

let channelReady = false;
let asking: Promise<boolean> | null = null;
/** Several parts of the app ask, and Android never asks again after a second refusal. */
let wasRefused = false;

async function makeChannel() {
  if (channelReady) return;
  const name = t('notifications.channelName');
  await notifications.makeChannel({ id: CHANNEL_ID, name, vibration: [0, 250, 250, 250] });
  channelReady = true;
}

async function check(): Promise<boolean> {
  await makeChannel();
  const permission = await notifications.permission();
  if (permission !== 'askable') return permission === 'granted';
  // Over another app, the question would make no sense.
  if (wasRefused || appState.current() !== 'active') return false;
  const isGranted = await notifications.askPermission();
  wasRefused = !isGranted;
  return isGranted;
}

/** Asks if the system still allows that. Simultaneous callers share one question. */
export function ensureNotificationPermission(): Promise<boolean> {
  asking ??= check()
    .catch(() => false)
    .finally(() => {
      asking = null;
    });
  return asking;
}

export async function hasNotificationPermission(): Promise<boolean> {
  try {
    if ((await notifications.permission()) !== 'granted') return false;
    await makeChannel();
    return true;
  } catch {
    return false;
  }
}
