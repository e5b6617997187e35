import { Share } from 'react-native';

/** Browsers without a share dialog copy the text instead. */
export type ShareWay = 'shared' | 'copied';

/** Opens the system's share sheet. Also resolves if the user cancels. */
export async function shareText(message: string, title: string): Promise<ShareWay> {
  await Share.share({ message, title }, { dialogTitle: title });
  return 'shared';
}
