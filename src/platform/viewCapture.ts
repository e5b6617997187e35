import { PixelRatio, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

const OPTIONS = { format: 'png', quality: 1, result: 'tmpfile' } as const;

const sizeOf = (view: View): Promise<{ width: number; height: number }> =>
  new Promise((resolve) => {
    view.measure((_x, _y, width, height) => resolve({ width, height }));
  });

/** Draws a view into a PNG file. A picture too large for the memory of the device is tried once more at half size. */
export const captureView = (view: View): Promise<string> =>
  captureRef(view, OPTIONS).catch(async () => {
    const { width, height } = await sizeOf(view);
    const half = PixelRatio.get() / 2;
    return captureRef(view, {
      ...OPTIONS,
      width: Math.round(width * half),
      height: Math.round(height * half),
    });
  });
