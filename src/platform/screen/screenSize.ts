import { Dimensions, PixelRatio } from 'react-native';

type Size = { width: number; height: number };

/** For code outside of components, which use `useWindowDimensions`. */
export const screenSize = {
  /** The whole screen, even if the app has only a part of it. */
  screen: (): Size => Dimensions.get('screen'),
  window: (): Size => Dimensions.get('window'),
  pixelRatio: (): number => PixelRatio.get(),
  subscribe(listener: () => void): () => void {
    const subscription = Dimensions.addEventListener('change', listener);
    return () => subscription.remove();
  },
};
