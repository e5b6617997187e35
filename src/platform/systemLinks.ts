import { openSettings, openURL } from 'expo-linking';
import { Platform } from 'react-native';

/** Hands a web or mail address to the system. Fails for other kinds: they could start anything on the device. */
export async function openSystemLink(address: string): Promise<void> {
  if (!/^(?:https?:\/\/|mailto:)/i.test(address)) throw new Error('Neither a web nor a mail address');
  await openURL(address);
}

/** A browser keeps no page of settings that could be opened from here. */
export const HAS_APP_SETTINGS = Platform.OS !== 'web';

/** The app's own page in the system's settings. */
export async function openAppSettings(): Promise<void> {
  await openSettings();
}
