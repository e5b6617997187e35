import { useEffect, useRef, useState } from 'react';
import { PixelRatio } from 'react-native';
import type { LibraryAsset } from '@/platform/pictures/libraryAssets';
import {
  knownThumbnail,
  type LibraryThumbnail,
  NO_THUMBNAIL,
  requestThumbnail,
  thumbnailKey,
  thumbPixels,
} from './libraryThumbnails';

/** For grids of the device's photos and videos. */
export function useLibraryThumbnail(asset: LibraryAsset | null, size: number): LibraryThumbnail {
  const pixels = thumbPixels(size, PixelRatio.get());
  const key = asset ? thumbnailKey(asset, pixels) : '';
  const latestAsset = useRef(asset);
  latestAsset.current = asset;
  const [loaded, setLoaded] = useState<{ key: string; thumbnail: LibraryThumbnail } | null>(null);
  useEffect(() => {
    if (!key || !latestAsset.current) return;
    return requestThumbnail(latestAsset.current, pixels, (thumbnail) => setLoaded({ key, thumbnail }));
  }, [key, pixels]);
  if (!key) return NO_THUMBNAIL;
  return loaded?.key === key ? loaded.thumbnail : (knownThumbnail(key) ?? NO_THUMBNAIL);
}
