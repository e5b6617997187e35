/*
 * Opens the system's share sheet; 'copied' is the result of the browser's variant.
 */
import { Share } from 'react-native';

export type ShareResult = 'shared' | 'copied';

export async function shareText(message: string, title: string): Promise<ShareResult> {
  await Share.share({ message, title }, { dialogTitle: title });
  return 'shared';
}
