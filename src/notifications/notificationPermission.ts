import { t } from '@/i18n/translation';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { appState } from '@/platform/system/appState';
import { notifications } from '@/platform/system/notifications';

export const CHANNEL_ID = 'reminders';

let channelReady = false;
let asking: Promise<boolean> | null = null;
/** After a refusal, the app doesn't ask again before its next start: Android allows only two questions. */
let wasRefused = false;

/** Stored once the question was repeated. */
const REPEATED_KEY = 'duriv.notifications.askedAgain';

/**
 * Expo also reports "denied" if the user has only closed the question with Back. Android would show it again, so
 * the app asks once more. After a real refusal, Android shows nothing.
 */
async function mayRepeatQuestion(): Promise<boolean> {
  if ((await keyValueStorage.getItem(REPEATED_KEY)) !== null) return false;
  await keyValueStorage.setItem(REPEATED_KEY, '1');
  return true;
}

async function makeChannel() {
  if (channelReady) return;
  const name = t('notifications.channelName');
  await notifications.makeChannel({ id: CHANNEL_ID, name, vibration: [0, 250, 250, 250] });
  channelReady = true;
}

async function check(): Promise<boolean> {
  await makeChannel();
  const permission = await notifications.permission();
  if (permission === 'granted') return true;
  // The question must not appear while another app is in front.
  if (wasRefused || appState.current() !== 'active') return false;
  if (permission === 'denied' && !(await mayRepeatQuestion())) return false;
  const isGranted = await notifications.askPermission();
  wasRefused = !isGranted;
  return isGranted;
}

/** Asks the user if Android still allows the question. Simultaneous callers share one question. */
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
