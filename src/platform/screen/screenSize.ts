import { Dimensions, PixelRatio } from 'react-native';

export type Size = { width: number; height: number };

/** Sizes outside of views; views read theirs from `useWindowDimensions`. */
export const screenSize = {
  /** The physical screen, whatever part of it the app has. */
  screen: (): Size => Dimensions.get('screen'),
  window: (): Size => Dimensions.get('window'),
  /** Pixels for each point. */
  pixelRatio: (): number => PixelRatio.get(),
  subscribe(listener: () => void): () => void {
    const subscription = Dimensions.addEventListener('change', listener);
    return () => subscription.remove();
  },
};
