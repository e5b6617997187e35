import { Dimensions, PixelRatio, Platform } from 'react-native';

export type Size = { width: number; height: number };

/** A phone's bars take less from a window that has the screen for itself. */
const LEAST_SHARE = 0.75;
const ANDROID_10 = 29;

/** Sizes outside of views; views read theirs from `useWindowDimensions`. */
export const screenSize = {
  /** The physical screen, whatever part of it the app has. */
  screen: (): Size => Dimensions.get('screen'),
  window: (): Size => Dimensions.get('window'),
  /**
   * Whether the app rests while somebody touches another one beside it. Since Android 10, both go on. Each touch of its
   * own half then brings it up, as if it had been away.
   */
  restsInSplitScreen(): boolean {
    if (Platform.OS !== 'android' || Number(Platform.Version) >= ANDROID_10) return false;
    const [window, screen] = [Dimensions.get('window'), Dimensions.get('screen')];
    return window.height < screen.height * LEAST_SHARE || window.width < screen.width * LEAST_SHARE;
  },
  /** Pixels for each point. */
  pixelRatio: (): number => PixelRatio.get(),
  subscribe(listener: () => void): () => void {
    const subscription = Dimensions.addEventListener('change', listener);
    return () => subscription.remove();
  },
};
