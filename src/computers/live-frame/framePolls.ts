/*
 * Fetches single pictures and hands them to callbacks, either once or in a loop that schedules the
 * next poll after the last one has ended, so two polls never overlap. Aborting a poll drops its
 * result silently. When a cloud browser's picture isn't found, its kept picture can be asked for
 * beside the loop, under a separate signal that `stop` ends but `pause` doesn't.
 */
import { fetchLiveFrame, type LiveFrameTarget } from '@/api/addresses/liveFrames';
import { isNotFound } from '@/api/request/apiError';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { imageSize } from '@/platform/pictures/imageSize';
import type { Picture } from './keptFrames';

const POLL_MS = { device: 1000, cloud: 250, gone: 2000 };
const DECODE_TIMEOUT_MS = 4000;

async function fetchPicture(target: LiveFrameTarget, signal: AbortSignal): Promise<Picture> {
  const image = await fetchLiveFrame(target, signal);
  const scope = createAbortScope(signal, DECODE_TIMEOUT_MS);
  try {
    const { width, height } = await untilAborted(imageSize(image), scope.signal);
    return { image, width, height };
  } finally {
    scope.cleanup();
  }
}

type FramePollsOptions = {
  target: LiveFrameTarget;
  /** If the cloud browser is asleep, loads the last picture that the server has kept. */
  keepLast: boolean;
  onFrame: (picture: Picture, askedAt: number) => void;
  onAsleep: (lastPicture: Picture) => void;
  onFailure: (error: unknown) => void;
};

/** Loads pictures one by one, while the WebSocket brings none. */
export function createFramePolls({ target, keepLast, onFrame, onAsleep, onFailure }: FramePollsOptions) {
  const lifetime = new AbortController();
  let isRepeating = false;
  /** A request is running, or a timer waits for the next one. */
  let isPolling = false;
  let request: AbortController | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isScreenGone = false;
  let mayHaveKeptPicture = keepLast && target.kind === 'cloud' && Boolean(target.chat);

  async function loadKeptPicture() {
    if (!mayHaveKeptPicture || target.kind !== 'cloud') return;
    // Cleared before the request, so later polls can't start a second one. It comes back after an
    // error other than "not found", and the next poll that finds no picture tries again.
    mayHaveKeptPicture = false;
    try {
      onAsleep(await fetchPicture({ ...target, kept: true }, lifetime.signal));
    } catch (error) {
      mayHaveKeptPicture = !isNotFound(error);
    }
  }

  async function poll() {
    const askedAt = Date.now();
    request = new AbortController();
    const { signal } = request;
    try {
      const picture = await fetchPicture(target, signal);
      if (!signal.aborted) {
        isScreenGone = false;
        onFrame(picture, askedAt);
      }
    } catch (error) {
      if (!signal.aborted) {
        onFailure(error);
        if (keepLast && isNotFound(error)) {
          isScreenGone = true;
          void loadKeptPicture();
        }
      }
    }
    request = null;
    isPolling = isRepeating;
    if (!isRepeating) return;
    const intervalMs = POLL_MS[isScreenGone ? 'gone' : target.kind];
    // Counted from the start of the request: a computer's picture that took 300 ms leaves a pause
    // of 700 ms, one that took 1400 ms leaves none.
    timer = setTimeout(() => void poll(), Math.max(0, askedAt + intervalMs - Date.now()));
  }

  const pause = () => {
    isRepeating = false;
    // After the abort, `poll` ends by itself.
    if (request) return request.abort();
    clearTimeout(timer);
    isPolling = false;
  };
  const pollOnce = () => {
    // After an aborted request `isPolling` stays true until `poll` has ended. A `start` in that
    // moment therefore begins no second loop: `poll` sees `isRepeating` and goes on by itself.
    if (!isPolling) void poll();
    isPolling = true;
  };
  return {
    pollOnce,
    start() {
      isRepeating = true;
      pollOnce();
    },
    pause,
    stop() {
      pause();
      lifetime.abort();
    },
  };
}
