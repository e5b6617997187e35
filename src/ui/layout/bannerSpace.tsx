import { View } from 'react-native';
import { createStore } from '@/lib/store';

export const HEADER_HEIGHT = 52;

const bannerHeight = createStore(0);

export const setBannerHeight = (height: number) => bannerHeight.set(height);

/** Leaves room below a header for the banner about a lost connection. */
export function BannerSpace() {
  const height = bannerHeight.use();
  return height > 0 && <View style={{ height }} />;
}
