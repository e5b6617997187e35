import { isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { videoShareKey } from '@/files/video/videoShareKey';
import type { ViewerItem } from '@/files/viewerItem';
import { viewerTarget } from '@/files/viewerTarget';
import type { UiLanguage } from '@/i18n/languages';
import { PRELOAD_PARALLEL, PRELOAD_QUEUE_MAX } from '../viewerLimits';
import { type PreloadItem, preloadFile } from './preloadFile';

type QueuedItem = { key: string; item: PreloadItem };

/** Files that are waiting, being loaded or already loaded. */
const preloadedKeys = new Set<string>();
let queue: QueuedItem[] = [];
let running = 0;
let pauses = 0;

/** The newest file comes first, because it is on the screen. */
function startNext() {
  while (running < PRELOAD_PARALLEL && !pauses) {
    const next = queue.pop();
    if (!next) return;
    running += 1;
    preloadFile(next.item)
      .catch(() => false)
      .then((isLoaded) => {
        if (!isLoaded) preloadedKeys.delete(next.key);
        running -= 1;
        startNext();
      });
  }
}

/** Downloads a file in the background, so that it opens without waiting. */
export function preload(item: ViewerItem, language: UiLanguage) {
  const { name = 'file', fileId, duration } = item;
  if (!item.uri || !isOwnMediaUrl(item.sourceUri || item.uri)) return;
  const target = viewerTarget(item, language);
  const key = `${target.kind}:${videoShareKey(target.uri)}`;
  if (preloadedKeys.has(key)) return;
  preloadedKeys.add(key);
  queue.push({ key, item: { ...target, name, fileId, duration } });
  for (const dropped of queue.splice(0, queue.length - PRELOAD_QUEUE_MAX)) preloadedKeys.delete(dropped.key);
  startNext();
}

/** Call this while a video needs the network, and the returned function afterwards. */
export function pausePreloads(): () => void {
  pauses += 1;
  let isPaused = true;
  return () => {
    if (!isPaused) return;
    isPaused = false;
    pauses -= 1;
    startNext();
  };
}

export function forgetPreloads() {
  preloadedKeys.clear();
  queue = [];
}
