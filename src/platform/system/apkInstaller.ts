import { requireOptionalNativeModule } from 'expo';
import { getContentUriAsync } from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';
import { isRecord } from '@/lib/isRecord';
import { pause } from '@/lib/pause';

/** Our own, in `modules/`: no library reads who made an installation file. */
const check = requireOptionalNativeModule<{ isOwnBuild(uri: string, build: number): Promise<unknown> }>(
  'ApkCheck',
);

const READ_ACCESS = 1;
/** An installer that nobody refused by then is on screen. */
const REFUSAL_MS = 800;
const ACTIONS = ['android.intent.action.INSTALL_PACKAGE', 'android.intent.action.VIEW'];

/** Whether this app can bring its own successor. */
export const installsInApp: boolean = check !== null;

/** The file holds that very build of this app, made by those who made this one. */
export const isOwnBuild = async (uri: string, build: number): Promise<boolean> =>
  (await check?.isOwnBuild(uri, build).catch(() => false)) === true;

/** Hands a file to the system's installer. Answers whether that came up. */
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
