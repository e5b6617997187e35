import { t } from '@/i18n/translation';
import {
  type MicrophoneAccess,
  readMicrophoneAccess,
  requestMicrophoneAccess,
} from '@/platform/sound/microphone';
import { HAS_APP_SETTINGS, openAppSettings } from '@/platform/system/systemLinks';
import { askInSheet } from '@/ui/sheets/askInSheet';

/** Once the system no longer asks for a permission, only its settings can grant it. */
export async function explainBlockedAccess(title: string, message = ''): Promise<void> {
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
  explainBlockedAccess(t('capture.micPermissionTitle'), t('capture.micPermissionBody'));

export async function askMicPermission(
  read: () => Promise<MicrophoneAccess> = readMicrophoneAccess,
  request: () => Promise<MicrophoneAccess> = requestMicrophoneAccess,
): Promise<boolean> {
  const before = await read().catch((): MicrophoneAccess => ({ granted: false, askable: true }));
  if (before.granted || (await request()).granted) return true;
  if (!before.askable) void explainMicBlocked();
  return false;
}

/**
 * True if a recording failed because the microphone isn't allowed. If the system won't ask again, a dialog
 * explains it.
 */
export function micPermissionHandled(failure: unknown): boolean {
  const message = failure instanceof Error ? failure.message : '';
  if (message === 'mic-permission-blocked') void explainMicBlocked();
  return message === 'mic-permission-blocked' || message === 'mic-permission-denied';
}
