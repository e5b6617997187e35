import { Share } from 'react-native';

export type ShareWay = 'shared' | 'copied';

/** Also resolves if the user cancels. */
export async function shareText(message: string, title: string): Promise<ShareWay> {
  await Share.share({ message, title }, { dialogTitle: title });
  return 'shared';
}
