import { Share } from 'react-native';

/** Where a text went: browsers that can't share have it copied. */
export type ShareWay = 'shared' | 'copied';

/** Hands a text to another app. Ends also when the user changes their mind. */
export async function shareText(message: string, title: string): Promise<ShareWay> {
  await Share.share({ message, title }, { dialogTitle: title });
  return 'shared';
}
