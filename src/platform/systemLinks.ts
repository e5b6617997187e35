import { openSettings, openURL } from 'expo-linking';

/** Opens a web page outside the app. Fails for every other kind of address. */
export async function openInBrowser(address: string): Promise<void> {
  if (!/^https?:\/\//i.test(address)) throw new Error('Not a web address');
  await openURL(address);
}

/** The app's own page in the system's settings. */
export const openAppSettings = (): Promise<void> => openSettings();
