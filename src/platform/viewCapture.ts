import { PixelRatio, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

type Captured = { view: View; width: number; height: number };

/** Draws a view into a PNG file. A picture too large for the memory of the device is drawn once more at half size. */
export async function captureView({ view, width, height }: Captured): Promise<string> {
  const options = { format: 'png', quality: 1, result: 'tmpfile' } as const;
  const half = PixelRatio.get() / 2;
  return captureRef(view, options).catch(() =>
    captureRef(view, { ...options, width: Math.round(width * half), height: Math.round(height * half) }),
  );
}
