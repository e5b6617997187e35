import { requireOptionalNativeModule } from 'expo';
import { findNodeHandle, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

/** Our own, in `modules/`: views with pictures from the graphics chip's memory can't be drawn into a file. */
const native = requireOptionalNativeModule<{ bringPictures(tag: number): Promise<void> }>('DrawnPictures');

/** Draws a view into a PNG file. Fails for one that the memory of the device can't hold. */
export async function captureView(view: View): Promise<string> {
  await native?.bringPictures(findNodeHandle(view) ?? 0).catch(() => {});
  return captureRef(view, { format: 'png', quality: 1, result: 'tmpfile' });
}
