import type { View } from 'react-native';

const TIMEOUT_MS = 500;

type ViewPosition = { top: number; height: number };

/**
 * Measures where any view is in the window. Returns null if it isn't laid out. `needsHeight` is false for
 * an empty marker.
 */
export const measurePinView = (
  view: View | null | undefined,
  { needsHeight = true } = {},
): Promise<ViewPosition | null> =>
  new Promise((resolve) => {
    if (!view) return resolve(null);
    const timer = setTimeout(() => resolve(null), TIMEOUT_MS);
    view.measureInWindow((_x, top, _width, height) => {
      clearTimeout(timer);
      const isKnown = Number.isFinite(top) && Number.isFinite(height) && (!needsHeight || height > 0);
      resolve(isKnown ? { top, height } : null);
    });
  });
