import { t } from '@/i18n/translation';
import {
  type MicrophoneAccess,
  readMicrophoneAccess,
  requestMicrophoneAccess,
} from '@/platform/sound/microphone';
import { HAS_APP_SETTINGS, openAppSettings } from '@/platform/system/systemLinks';
import { askInSheet } from '@/ui/sheets/askInSheet';

/** After a final refusal, only the system settings can grant access. */
export async function explainBlocked(title: string, message = ''): Promise<void> {
  const wantsSettings = await askInSheet({
    title,
    message,
    ...(HAS_APP_SETTINGS
      ? { confirm: t('profile.openSettings'), cancel: t('common.cancel') }
      : { confirm: t('common.close') }),
  });
  if (wantsSettings && HAS_APP_SETTINGS) await openAppSettings().catch(() => {});
}

const explainMicBlocked = (): Promise<void> =>
  explainBlocked(t('capture.micPermissionTitle'), t('capture.micPermissionBody'));

export async function askMicPermission(
  read: () => Promise<MicrophoneAccess> = readMicrophoneAccess,
  request: () => Promise<MicrophoneAccess> = requestMicrophoneAccess,
): Promise<boolean> {
  const before = await read().catch((): MicrophoneAccess => ({ granted: false, askable: true }));
  if (before.granted || (await request()).granted) return true;
  if (!before.askable) void explainMicBlocked();
  return false;
}

/** True if a recording failed because of a missing permission. The user has already been told. */
export function micPermissionHandled(failure: unknown): boolean {
  const message = failure instanceof Error ? failure.message : '';
  if (message === 'mic-permission-blocked') void explainMicBlocked();
  return message === 'mic-permission-blocked' || message === 'mic-permission-denied';
}
