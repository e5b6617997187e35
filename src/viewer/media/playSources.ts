import { checkMediaGone } from '@/cache/media/missingMedia';
import { videoGoneStatus } from '@/files/video/videoFacts';
import { videoShareKey } from '@/files/video/videoShareKey';
import type { VideoPlayer } from '@/platform/video/videoPlayerTypes';
import { pausePreloads } from '../preloading/preloadQueue';
import { playInOrder } from './playInOrder';
import { type VideoCandidate, videoCandidates } from './videoSources';

type Video = { uri: string; name: string; fileId?: string };
export type SourcesEnd = 'failed' | 'expired';

const EXPIRED = 410;

/** Where the last video failed, in seconds, so that a retry continues there. */
let lastFailure: { key: string; position: number } | null = null;

/** If the server has deleted the video, only copies on this device are left. */
async function findSources({ uri, name, fileId }: Video): Promise<VideoCandidate[]> {
  const gone = await checkMediaGone(uri).catch(() => 0);
  const sources = await videoCandidates(uri, name, fileId).catch((): VideoCandidate[] => [{ uri }]);
  return gone === EXPIRED ? sources.filter(({ cached }) => cached) : sources;
}

/** Plays a video of our server, which has several sources. The returned function stops it. */
export function playSources(
  player: VideoPlayer,
  video: Video,
  { play, onEnd }: { play: () => void; onEnd: (end: SourcesEnd) => void },
): () => void {
  const key = videoShareKey(video.uri);
  let isClosed = false;
  let stopPlaying: (() => void) | undefined;
  const resumePreloads = pausePreloads();

  async function onAllFailed(position: number) {
    lastFailure = { key, position };
    onEnd('failed');
    const gone = await videoGoneStatus(video.uri).catch(() => 0);
    if (gone && !isClosed) onEnd('expired');
  }

  void findSources(video).then((sources) => {
    if (isClosed) return;
    const startAt = lastFailure?.key === key ? lastFailure.position : 0;
    lastFailure = null;
    if (sources.length) {
      stopPlaying = playInOrder(player, sources, { name: video.name, startAt, play, onAllFailed });
    } else onEnd('expired');
  });

  return () => {
    isClosed = true;
    stopPlaying?.();
    resumePreloads();
  };
}
