import { openSettings } from 'expo-linking';
import { Platform } from 'react-native';
import { openAddress } from '../network/openAddress';

/** Link types that may come from outside. Any other could start any app on the device. */
const LINKS = /^(?:https?:\/\/|mailto:|tel:|geo:)/i;
/** Never opened as another app: these give access to the device or lead back into this app. */
const NO_APPS = /^(?:intent|file|content|javascript|data|duriv):/i;
const HAS_APPS = Platform.OS !== 'web';

/** Opens a web, mail, phone or map link. Rejects for any other type. */
export async function openSystemLink(address: string): Promise<void> {
  if (!LINKS.test(address)) throw new Error('No kind of link that may be opened');
  await openAddress(address);
}

/** Opens another app by a link that was built by this app. Resolves to whether such an app is installed. */
export async function openAppLink(address: string): Promise<boolean> {
  if (!HAS_APPS || NO_APPS.test(address)) return false;
  return openAddress(address).then(
    () => true,
    () => false,
  );
}

/** Browsers have no settings page that a website could open. */
export const HAS_APP_SETTINGS = Platform.OS !== 'web';

export async function openAppSettings(): Promise<void> {
  await openSettings();
}
