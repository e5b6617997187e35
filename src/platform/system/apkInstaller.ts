import { getContentUriAsync } from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';
import { isRecord } from '@/lib/isRecord';
import { pause } from '@/lib/pause';

const READ_ACCESS = 1;
/** Android refuses a file within this time. Without a refusal, the installer is open. */
const REFUSAL_MS = 800;
const ACTIONS = ['android.intent.action.INSTALL_PACKAGE', 'android.intent.action.VIEW'];

/** Whether the app can install its own updates. */
export const installsInApp: boolean = true;

/**
 * Opens Android's installer and resolves to whether it opened. Android only replaces an app by one with the
 * same signature.
 */
export async function openInstaller(uri: string): Promise<boolean> {
  try {
    const data = await getContentUriAsync(uri);
    for (const action of ACTIONS) {
      const type = 'application/vnd.android.package-archive';
      const isOpen = startActivityAsync(action, { data, type, flags: READ_ACCESS }).then(
        () => true,
        (error) => isRecord(error) && error.code === 'E_ACTIVITY_ALREADY_STARTED',
      );
      if (await Promise.race([isOpen, pause(REFUSAL_MS).then(() => true)])) return true;
    }
  } catch {
    // No content:// URI could be created for the file.
  }
  return false;
}
