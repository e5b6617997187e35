import { useEffect, useState } from 'react';
import { createStore } from '@/lib/store';

const WAIT_MS = 2500;
const MAX_KEYS = 100;

const keysWithoutPicture = createStore<ReadonlySet<string>>(new Set());

function rememberPictureMissing(key: string, isMissing: boolean) {
  const keys = keysWithoutPicture.get();
  if (keys.has(key) === isMissing) return;
  const next = new Set(keys.size > MAX_KEYS ? [] : keys);
  if (isMissing) next.add(key);
  else next.delete(key);
  keysWithoutPicture.set(next);
}

/**
 * Whether a card reserves space for a picture. After a while without a picture the space closes, and stays
 * closed when the card is mounted again.
 */
export function usePictureArea(mayHavePicture: boolean, hasPicture: boolean, pictureKey: string): boolean {
  const isKnownEmpty = keysWithoutPicture.use((keys) => keys.has(pictureKey));
  const [hasWaited, setHasWaited] = useState(false);
  const isWaiting = mayHavePicture && !hasPicture;
  useEffect(() => {
    setHasWaited(false);
    if (hasPicture) rememberPictureMissing(pictureKey, false);
    if (!isWaiting) return;
    const timer = setTimeout(() => {
      setHasWaited(true);
      if (pictureKey) rememberPictureMissing(pictureKey, true);
    }, WAIT_MS);
    return () => clearTimeout(timer);
  }, [hasPicture, isWaiting, pictureKey]);
  return mayHavePicture && (hasPicture || !(isKnownEmpty || hasWaited));
}
