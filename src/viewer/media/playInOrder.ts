import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { cacheRemoteMedia, invalidateCachedMedia } from '@/cache/media/mediaCache';
import type { VideoPlayer } from '@/platform/video/videoPlayerTypes';
import { VIDEO_WATCH_MS } from '../viewerLimits';
import type { VideoCandidate } from './videoSources';

/** If less than this was played, the next source starts from the beginning. */
const MIN_RESUMED_S = 1;

type Playback = {
  /** Name of the copy if a source has to be downloaded before it plays. */
  name: string;
  /** In seconds. */
  startAt: number;
  play: () => void;
  /** `position`: where the video stopped, in seconds. */
  onAllFailed: (position: number) => void;
};

/** One source in the player. Late events of earlier attempts are ignored. */
type Attempt = {
  source: VideoCandidate;
  /** The player has loaded this source, so its status refers to it. */
  isLoaded: boolean;
};

/**
 * Plays the first source that works. If it fails, or a watched source loads for too long, the next one continues
 * at the same position. The returned function stops this.
 */
export function playInOrder(
  player: VideoPlayer,
  sources: readonly VideoCandidate[],
  { name, startAt, play, onAllFailed }: Playback,
): () => void {
  const queue = [...sources];
  let current: Attempt | null = null;
  let resumeAt = startAt;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function stopTimer() {
    clearTimeout(timer);
    timer = undefined;
  }

  function startTimer() {
    if (current?.source.watch) timer ??= setTimeout(handleSlowSource, VIDEO_WATCH_MS);
  }

  function playNext() {
    if (current && player.position() > MIN_RESUMED_S) resumeAt = player.position();
    stopTimer();
    const source = queue.shift();
    const attempt = source ? { source, isLoaded: false } : null;
    current = attempt;
    player.pause();
    if (!attempt) return onAllFailed(resumeAt);
    startTimer();
    void load(attempt);
  }

  async function load(attempt: Attempt) {
    const { source } = attempt;
    try {
      if (!source.cached) await ensureValidAccessToken();
      if (attempt !== current) return;
      // The time for the token doesn't count: only now can the server begin to send the video.
      stopTimer();
      startTimer();
      let uri = source.cached ? source.uri : mediaUrl(source.uri);
      if (source.download) {
        uri = await cacheRemoteMedia(uri, name);
        attempt.source = { uri, cached: { remote: source.uri, name } };
      }
      if (attempt !== current) return;
      if (source.download) stopTimer();
      await player.load(uri);
      if (attempt !== current) return;
      attempt.isLoaded = true;
      if (player.status() === 'ready') handleReady();
      play();
    } catch {
      if (attempt === current) handleFailure();
    }
  }

  function handleReady() {
    stopTimer();
    if (resumeAt) player.seek(resumeAt);
    resumeAt = 0;
  }

  function handleFailure() {
    const damagedCopy = current?.source.cached;
    if (damagedCopy) void invalidateCachedMedia(damagedCopy.remote, damagedCopy.name).catch(() => {});
    playNext();
  }

  function handleSlowSource() {
    timer = undefined;
    if (!current) return;
    // Without another source, the slow one may continue. Otherwise it is tried again after all others.
    const unwatched = { ...current.source, watch: false };
    if (!queue.length) current.source = unwatched;
    else {
      queue.push(unwatched);
      playNext();
    }
  }

  const stopListening = player.onStatus((status) => {
    if (!current?.isLoaded) return;
    if (status === 'ready') handleReady();
    else if (status === 'failed') handleFailure();
    else if (status === 'loading') startTimer();
  });
  playNext();
  return () => {
    current = null;
    stopTimer();
    stopListening();
  };
}
