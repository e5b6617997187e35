import { requireOptionalNativeModule } from 'expo';
import { findNodeHandle, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';
import { copyFile, removeFile } from '../files/fileSystem';
import { SHARE_COPIES } from '../files/sharedCopies';
import { randomUuid } from '../system/random';

/** Our own module in `modules/`. Without it, a view can't be captured if its images lie in graphics memory. */
const native = requireOptionalNativeModule<{ copyHardwareBitmaps(tag: number): Promise<void> }>(
  'HardwareBitmaps',
);

/** Captures a view as a PNG file. Rejects if the picture doesn't fit in memory. */
export async function captureView(view: View): Promise<string> {
  await native?.copyHardwareBitmaps(findNodeHandle(view) ?? 0).catch(() => {});
  const made = await captureRef(view, { format: 'png', quality: 1, result: 'tmpfile' });
  const own = `${SHARE_COPIES}${randomUuid()}/picture.png`;
  // The library's file may lie where other apps can read it and would stay after a sign-out, so it is moved
  // to our own folder.
  await copyFile(made, own).finally(() => removeFile(made).catch(() => {}));
  return own;
}
