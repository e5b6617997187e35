import { session } from '@/api/session/session';
import { openAppSettings } from '@/platform/system/systemLinks';

let opening = false;

export async function openNotificationSettings(tellFailure: () => void): Promise<void> {
  if (opening) return;
  opening = true;
  const userId = session.getUserId();
  try {
    await openAppSettings();
  } catch {
    if (session.getUserId() === userId) tellFailure();
  } finally {
    opening = false;
  }
}
