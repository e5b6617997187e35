import { requireOptionalNativeModule } from 'expo';
import { findNodeHandle, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';
import { copyFile, removeFile } from '../files/fileSystem';
import { SHARE_COPIES } from '../files/handedCopies';
import { randomUuid } from '../system/random';

/** Our own, in `modules/`: views with pictures from the graphics chip's memory can't be drawn into a file. */
const native = requireOptionalNativeModule<{ bringPictures(tag: number): Promise<void> }>('DrawnPictures');

/** Draws a view into a PNG file. Fails for one that the memory of the device can't hold. */
export async function captureView(view: View): Promise<string> {
  await native?.bringPictures(findNodeHandle(view) ?? 0).catch(() => {});
  const made = await captureRef(view, { format: 'png', quality: 1, result: 'tmpfile' });
  const own = `${SHARE_COPIES}${randomUuid()}/picture.png`;
  // It may lie where other apps can read it, and nobody would take it away when the user signs out.
  await copyFile(made, own).finally(() => removeFile(made).catch(() => {}));
  return own;
}
