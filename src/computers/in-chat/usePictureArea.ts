import { useEffect, useState } from 'react';
import { createStore } from '@/lib/store';

const PATIENCE_MS = 2500;
const MOST_KEYS = 100;

const pictureless = createStore<ReadonlySet<string>>(new Set());

function setPictureless(key: string, isPictureless: boolean) {
  const known = pictureless.get();
  if (known.has(key) === isPictureless) return;
  const next = new Set(known.size > MOST_KEYS ? [] : known);
  if (isPictureless) next.add(key);
  else next.delete(key);
  pictureless.set(next);
}

/**
 * Whether a card reserves space for a picture. After a while without a picture the space closes, and stays
 * closed when the card is mounted again.
 */
export function usePictureArea(hasArea: boolean, hasPicture: boolean, pictureKey: string): boolean {
  const isKnownEmpty = pictureless.use((keys) => keys.has(pictureKey));
  const [hasWaited, setHasWaited] = useState(false);
  const isWaiting = hasArea && !hasPicture;
  useEffect(() => {
    setHasWaited(false);
    if (hasPicture) setPictureless(pictureKey, false);
    if (!isWaiting) return;
    const timer = setTimeout(() => {
      setHasWaited(true);
      if (pictureKey) setPictureless(pictureKey, true);
    }, PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [hasPicture, isWaiting, pictureKey]);
  return hasArea && (hasPicture || !(isKnownEmpty || hasWaited));
}
