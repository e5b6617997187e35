import type { View } from 'react-native';

const LONGEST_MS = 500;

type PinPlace = { top: number; height: number };

export const measurePinView = (
  view: View | null | undefined,
  positiveOnly = true,
): Promise<PinPlace | null> =>
  new Promise((resolve) => {
    if (!view) return resolve(null);
    const timer = setTimeout(() => resolve(null), LONGEST_MS);
    view.measureInWindow((_x, top, _width, height) => {
      clearTimeout(timer);
      const isKnown = Number.isFinite(top) && Number.isFinite(height) && (!positiveOnly || height > 0);
      resolve(isKnown ? { top, height } : null);
    });
  });
