import { Share } from 'react-native';

export type ShareWay = 'shared' | 'copied';

export async function shareText(message: string, title: string): Promise<ShareWay> {
  await Share.share({ message, title }, { dialogTitle: title });
  return 'shared';
}
