import { openSettings } from 'expo-linking';
import { Platform } from 'react-native';
import { openAddress } from '../network/openAddress';

/** Links may come from outside; other schemes could start any app on the device. */
const ALLOWED_LINKS = /^(?:https?:\/\/|mailto:|tel:|geo:)/i;
/** Schemes that give access to the device or lead back into this app. */
const BLOCKED_SCHEMES = /^(?:intent|file|content|javascript|data|duriv):/i;
const CAN_OPEN_APPS = Platform.OS !== 'web';

export async function openSystemLink(address: string): Promise<void> {
  if (!ALLOWED_LINKS.test(address)) throw new Error('No kind of link that may be opened');
  await openAddress(address);
}

/** For links to other apps that this app has built. Resolves to whether such an app is installed. */
export async function openAppLink(address: string): Promise<boolean> {
  if (!CAN_OPEN_APPS || BLOCKED_SCHEMES.test(address)) return false;
  return openAddress(address).then(
    () => true,
    () => false,
  );
}

export const HAS_APP_SETTINGS = Platform.OS !== 'web';

export async function openAppSettings(): Promise<void> {
  await openSettings();
}
