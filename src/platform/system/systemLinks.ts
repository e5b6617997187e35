import { openSettings } from 'expo-linking';
import { Platform } from 'react-native';
import { openAddress } from '../network/openAddress';

/** What a text from outside may open. Anything else could start whatever is on the device. */
const LINKS = /^(?:https?:\/\/|mailto:|tel:|geo:)/i;
/** These reach into the device or back into this app, whatever they are called. */
const NO_APPS = /^(?:intent|file|content|javascript|data|duriv):/i;
const HAS_APPS = Platform.OS !== 'web';

/** Hands a web address, a mail address, a phone number or a place to the system. Fails for other kinds. */
export async function openSystemLink(address: string): Promise<void> {
  if (!LINKS.test(address)) throw new Error('No kind of link that may be opened');
  await openAddress(address);
}

/** Opens another app by a link that this one has made. Answers whether there is such an app. */
export async function openAppLink(address: string): Promise<boolean> {
  if (!HAS_APPS || NO_APPS.test(address)) return false;
  return openAddress(address).then(
    () => true,
    () => false,
  );
}

/** A browser keeps no page of settings that could be opened from here. */
export const HAS_APP_SETTINGS = Platform.OS !== 'web';

/** The app's own page in the system's settings. */
export async function openAppSettings(): Promise<void> {
  await openSettings();
}
