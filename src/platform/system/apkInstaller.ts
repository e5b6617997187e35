import { getContentUriAsync } from 'expo-file-system/legacy';
import blobUtil from 'react-native-blob-util';

export const installsInApp: boolean = true;

export async function openInstaller(uri: string): Promise<boolean> {
  try {
    const apk = await getContentUriAsync(uri);
    // In a task of its own: up to Android 10 the installer would otherwise end together with the old version.
    await blobUtil.android.actionViewIntent(apk, 'application/vnd.android.package-archive');
    return true;
  } catch {
    return false;
  }
}
