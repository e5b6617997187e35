import { Dimensions, PixelRatio } from 'react-native';

type Size = { width: number; height: number };

/** For code outside of components, which use `useWindowDimensions` instead. */
export const screenSize = {
  /** The size of the whole screen, even if the app has only a part of it. */
  screen: (): Size => Dimensions.get('screen'),
  window: (): Size => Dimensions.get('window'),
  /** Physical pixels per point. */
  pixelRatio: (): number => PixelRatio.get(),
  subscribe(listener: () => void): () => void {
    const subscription = Dimensions.addEventListener('change', listener);
    return () => subscription.remove();
  },
};
