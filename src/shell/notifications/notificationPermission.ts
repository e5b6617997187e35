import { t } from '@/i18n/translation';
import { appState } from '@/platform/system/appState';
import { notifications } from '@/platform/system/notifications';

export const CHANNEL_ID = 'reminders';

let channelReady = false;
let asking: Promise<boolean> | null = null;
/** Several parts of the app ask in turn, and Android takes a second "no" for the last word. */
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
  // Nobody would know what a question over another app is about.
  if (wasRefused || appState.current() !== 'active') return false;
  const isGranted = await notifications.askPermission();
  wasRefused = !isGranted;
  return isGranted;
}

/** Asks where the system still allows it. Who asks at the same time shares one question. */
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
