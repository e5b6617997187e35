/*
 * Opens the app's system settings, one call at a time, and reports a failure only if the user id
 * is still the same.
 */
import { session } from '@/api/session/session';
import { openAppSettings } from '@/platform/system/systemLinks';

let isOpening = false;

export async function openNotificationSettings(onFailure: () => void): Promise<void> {
  if (isOpening) return;
  isOpening = true;
  const userId = session.getUserId();
  try {
    await openAppSettings();
  } catch {
    if (session.getUserId() === userId) onFailure();
  } finally {
    isOpening = false;
  }
}
