import { refuse } from '../core/http';
import { videoFacts } from '../files/videoFacts';
import { beside } from './beside';

/** After this many requests a phone-sized copy is ready. */
const READS = 3;
const asked = new Map<string, number>();

const phoneCopy = (path: string) => beside(path, 'album.mp4');

/** The video to save in the phone's photos: the original, or a smaller copy. */
export function albumPlan(path: string) {
  const copy = phoneCopy(path);
  if (!copy) return { album: 'original' };
  const reads = Math.min(READS, asked.get(path) ?? 0);
  asked.set(path, reads + 1);
  const ready = reads === READS;
  return {
    album: 'copy',
    ready,
    progress: reads / READS,
    source: videoFacts(path),
    ...(ready && videoFacts(copy)),
  };
}

export const albumCopy = (path: string) => phoneCopy(path) ?? refuse(404, 'There is no copy for albums');
