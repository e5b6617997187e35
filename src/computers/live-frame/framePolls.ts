import { fetchLiveFrame, type LiveFrameTarget } from '@/api/addresses/liveFrames';
import { isNotFound } from '@/api/request/apiError';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { imageSize } from '@/platform/pictures/imageSize';
import type { Picture } from './keptFrames';

const EVERY_MS = { device: 1000, cloud: 250, gone: 2000 };
const DECODE_MS = 4000;

async function fetchPicture(target: LiveFrameTarget, signal: AbortSignal): Promise<Picture> {
  const image = await fetchLiveFrame(target, signal);
  const scope = createAbortScope(signal, DECODE_MS);
  try {
    const { width, height } = await untilAborted(imageSize(image), scope.signal);
    return { image, width, height };
  } finally {
    scope.cleanup();
  }
}

type FramePollsOptions = {
  target: LiveFrameTarget;
  /** If the screen is gone, loads its last picture instead. */
  keepLast: boolean;
  onFrame: (picture: Picture, askedAt: number) => void;
  onKept: (picture: Picture) => void;
  onFailure: (error: unknown) => void;
};

export function createFramePolls({ target, keepLast, onFrame, onKept, onFailure }: FramePollsOptions) {
  const lifetime = new AbortController();
  let isRepeating = false;
  /** A request is running, or a timer waits for the next one. */
  let isPolling = false;
  let request: AbortController | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let screenIsGone = false;
  let mayBeKept = keepLast && target.kind === 'cloud' && Boolean(target.chat);

  async function askForKept() {
    if (!mayBeKept || target.kind !== 'cloud') return;
    mayBeKept = false;
    try {
      onKept(await fetchPicture({ ...target, kept: true }, lifetime.signal));
    } catch (error) {
      mayBeKept = !isNotFound(error);
    }
  }

  async function poll() {
    const askedAt = Date.now();
    request = new AbortController();
    const { signal } = request;
    try {
      const picture = await fetchPicture(target, signal);
      if (!signal.aborted) {
        screenIsGone = false;
        onFrame(picture, askedAt);
      }
    } catch (error) {
      if (!signal.aborted) {
        onFailure(error);
        if (keepLast && isNotFound(error)) {
          screenIsGone = true;
          void askForKept();
        }
      }
    }
    request = null;
    isPolling = isRepeating;
    if (!isRepeating) return;
    const everyMs = EVERY_MS[screenIsGone ? 'gone' : target.kind];
    timer = setTimeout(() => void poll(), Math.max(0, askedAt + everyMs - Date.now()));
  }

  const pause = () => {
    isRepeating = false;
    if (request) return request.abort();
    clearTimeout(timer);
    isPolling = false;
  };
  const pollOnce = () => {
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
