import { getContentUriAsync } from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';
import { isRecord } from '@/lib/isRecord';
import { pause } from '@/lib/pause';

const GRANT_READ_ACCESS = 1;
/** Android refuses an invalid file within this time; no refusal means that the installer is open. */
const REFUSAL_MS = 800;
const ACTIONS = ['android.intent.action.INSTALL_PACKAGE', 'android.intent.action.VIEW'];

export const installsInApp: boolean = true;

export async function openInstaller(uri: string): Promise<boolean> {
  try {
    const data = await getContentUriAsync(uri);
    for (const action of ACTIONS) {
      const type = 'application/vnd.android.package-archive';
      const opening = startActivityAsync(action, { data, type, flags: GRANT_READ_ACCESS }).then(
        () => true,
        (error) => isRecord(error) && error.code === 'E_ACTIVITY_ALREADY_STARTED',
      );
      if (await Promise.race([opening, pause(REFUSAL_MS).then(() => true)])) return true;
    }
  } catch {
    // The file has no content:// URI.
  }
  return false;
}
