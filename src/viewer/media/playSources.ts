import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { cacheRemoteMedia, invalidateCachedMedia } from '@/cache/media/mediaCache';
import { checkMediaGone } from '@/cache/media/missingMedia';
import { videoGoneStatus } from '@/files/video/videoFacts';
import { videoShareKey } from '@/files/video/videoShareKey';
import type { VideoPlayer } from '@/platform/video/videoPlayerTypes';
import { holdPreloads } from '../preloading/preloadQueue';
import { VIDEO_WATCH_MS } from '../viewerLimits';
import { advance, type ChainEvent, type ChainStep, newChain } from './videoSourceChain';
import { type VideoCandidate, videoCandidates } from './videoSources';

type Video = { uri: string; name: string; fileId?: string };
export type SourcesEnd = 'failed' | 'expired';

const EXPIRED = 410;

/** Where the last video failed, so that a retry continues there. */
let lastFailure: { key: string; at: number } | null = null;

/** If the server has deleted the video, only copies on this device are left. */
async function sourcesOf({ uri, name, fileId }: Video): Promise<VideoCandidate[]> {
  const gone = await checkMediaGone(uri).catch(() => 0);
  const sources = await videoCandidates(uri, name, fileId).catch((): VideoCandidate[] => [{ uri }]);
  return gone === EXPIRED ? sources.filter(({ cached }) => cached) : sources;
}

/**
 * Plays a video from its first working source. If that source fails, playback continues with the next one.
 * The returned function stops it.
 */
export function playSources(
  player: VideoPlayer,
  video: Video,
  { play, onEnd }: { play: () => void; onEnd: (end: SourcesEnd) => void },
): () => void {
  const key = videoShareKey(video.uri);
  let chain = newChain([]);
  let open = true;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const releaseLine = holdPreloads();

  function happen(event: ChainEvent) {
    if (!open) return;
    const move = advance(chain, event);
    chain = move.chain;
    for (const step of move.steps) follow(step);
  }

  async function load(source: VideoCandidate, generation: number) {
    try {
      let uri = source.cached ? source.uri : mediaUrl(source.uri);
      if (source.download) {
        uri = await cacheRemoteMedia(uri, video.name);
        const cached = { remote: source.uri, name: video.name };
        happen({ type: 'fetched', generation, uri, cached });
      }
      if (!open || chain.generation !== generation) return;
      await player.load(uri);
      if (open) happen({ type: 'loaded', generation, status: player.status() });
    } catch {
      if (open) happen({ type: 'failed', generation, position: player.position() });
    }
  }

  async function giveUp() {
    lastFailure = { key, at: chain.resumeAt };
    onEnd('failed');
    const gone = await videoGoneStatus(video.uri).catch(() => 0);
    if (open && gone) onEnd('expired');
  }

  function follow(step: ChainStep) {
    switch (step.do) {
      case 'pause':
        return player.pause();
      case 'play':
        return play();
      case 'seek':
        return player.seek(step.to);
      case 'stop timer':
        return clearTimeout(timer);
      case 'start timer': {
        const { generation } = step;
        timer = setTimeout(
          () => happen({ type: 'late', generation, position: player.position() }),
          VIDEO_WATCH_MS,
        );
        return;
      }
      case 'drop copy':
        return void invalidateCachedMedia(step.cached.remote, step.cached.name).catch(() => {});
      case 'load':
        return void load(step.source, step.generation);
      case 'give up':
        return void giveUp();
    }
  }

  const stopListening = player.onStatus((status) =>
    happen({ type: 'status', status, position: player.position() }),
  );
  void sourcesOf(video).then((sources) => {
    if (!open) return;
    chain = newChain(sources, lastFailure?.key === key ? lastFailure.at : 0);
    lastFailure = null;
    if (sources.length) happen({ type: 'start' });
    else onEnd('expired');
  });

  return () => {
    open = false;
    clearTimeout(timer);
    stopListening();
    releaseLine();
  };
}
