import { getContentUriAsync } from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';
import { isRecord } from '@/lib/isRecord';
import { pause } from '@/lib/pause';

const READ_ACCESS = 1;
/** An installer that nobody refused by then is on screen. */
const REFUSAL_MS = 800;
const ACTIONS = ['android.intent.action.INSTALL_PACKAGE', 'android.intent.action.VIEW'];

/** Whether this app can bring its own successor. */
export const installsInApp: boolean = true;

/** Hands a file to the system's installer, which replaces an app only by one with the same signature. Answers whether that came up. */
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
    // Without an address for other apps there is nothing to hand over.
  }
  return false;
}
