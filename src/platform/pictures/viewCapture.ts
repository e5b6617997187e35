import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

/** Draws a view into a PNG file. Fails for one that the memory of the device can't hold. */
export const captureView = (view: View): Promise<string> =>
  captureRef(view, { format: 'png', quality: 1, result: 'tmpfile' });
