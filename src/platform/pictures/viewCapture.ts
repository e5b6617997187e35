import { requireOptionalNativeModule } from 'expo';
import { findNodeHandle, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';
import { copyFile, removeFile } from '../files/fileSystem';
import { SHARE_COPIES } from '../files/sharedCopies';
import { randomUuid } from '../system/random';

/**
 * Our own module in `modules/`. Images in graphics memory are missing from a capture unless they are copied
 * first.
 */
const native = requireOptionalNativeModule<{ copyHardwareBitmaps(tag: number): Promise<void> }>(
  'HardwareBitmaps',
);

export async function captureView(view: View): Promise<string> {
  await native?.copyHardwareBitmaps(findNodeHandle(view) ?? 0).catch(() => {});
  const capturedUri = await captureRef(view, { format: 'png', quality: 1, result: 'tmpfile' });
  const ownCopy = `${SHARE_COPIES}${randomUuid()}/picture.png`;
  // Other apps may be able to read the library's file, and a sign-out wouldn't delete it.
  await copyFile(capturedUri, ownCopy).finally(() => removeFile(capturedUri).catch(() => {}));
  return ownCopy;
}
