import { Share } from 'react-native';

/** Hands a text to another app. Ends also when the user changes their mind. */
export async function shareText(message: string, title: string): Promise<void> {
  await Share.share({ message, title }, { dialogTitle: title });
}
