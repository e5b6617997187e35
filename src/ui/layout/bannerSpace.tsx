import { View } from 'react-native';
import { createStore } from '@/lib/store';

/** Height of page headers. Banners and notices are placed right below. */
export const HEADER_HEIGHT = 52;

const bannerHeight = createStore(0);

/** Height of the banner below the page headers, in points. 0 if there is none. */
export const setBannerHeight = (height: number) => bannerHeight.set(height);

/** Placed below a page's header. Moves the content down while a banner is visible. */
export function BannerSpace() {
  const height = bannerHeight.use();
  return height > 0 && <View style={{ height }} />;
}
