import { isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { videoShareKey } from '@/files/video/videoShareKey';
import type { ViewerItem } from '@/files/viewerItem';
import { viewerTarget } from '@/files/viewerTarget';
import type { UiLanguage } from '@/i18n/languages';
import { PRELOAD_PARALLEL, PRELOAD_QUEUE_MAX } from '../viewerLimits';
import { type PreloadItem, preloadFile } from './preloadFile';

type Waiting = { key: string; item: PreloadItem };

const known = new Set<string>();
let waiting: Waiting[] = [];
let running = 0;
let holds = 0;

/** The newest file comes first, because it is on the screen. */
function startNext() {
  while (running < PRELOAD_PARALLEL && !holds) {
    const next = waiting.pop();
    if (!next) return;
    running += 1;
    preloadFile(next.item)
      .catch(() => false)
      .then((isHere) => {
        if (!isHere) known.delete(next.key);
        running -= 1;
        startNext();
      });
  }
}

export function preload(item: ViewerItem, language: UiLanguage) {
  const { name = 'file', fileId, duration } = item;
  if (!item.uri || !isOwnMediaUrl(item.sourceUri || item.uri)) return;
  const target = viewerTarget(item, language);
  const key = `${target.kind}:${videoShareKey(target.uri)}`;
  if (known.has(key)) return;
  known.add(key);
  waiting.push({ key, item: { ...target, name, fileId, duration } });
  for (const dropped of waiting.splice(0, waiting.length - PRELOAD_QUEUE_MAX)) known.delete(dropped.key);
  startNext();
}

/** Call this while a video needs the network, and the returned function afterwards. */
export function holdPreloads(): () => void {
  holds += 1;
  let isHeld = true;
  return () => {
    if (!isHeld) return;
    isHeld = false;
    holds -= 1;
    startNext();
  };
}

export function forgetPreloads() {
  known.clear();
  waiting = [];
}
