import type { LiveFrameTarget } from '@/api/addresses/liveFrames';
import { isNotFound } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { createEvent } from '@/lib/event';
import { createStore } from '@/lib/store';
import { type FrameChannel, openFrameChannel } from './frameChannel';
import { createFramePolls } from './framePolls';
import { createFrameSlots, type LiveFrame } from './frameSlots';
import { keepFrame, keptFrame, type Picture } from './keptFrames';

export type { LiveFrame } from './frameSlots';

/** "stopped": the computer no longer shares its screen. */
export type LiveFrameStatus = 'waiting' | 'live' | 'reconnecting' | 'disconnected' | 'stopped';
type Size = Pick<Picture, 'width' | 'height'>;

/** Older pictures don't count as live. */
const FRESH_MS = 4000;
const CHECK_INTERVAL_MS = 1000;
/**
 * A computer sends a message every second even if its screen doesn't change. After `staleMs` of silence the
 * picture no longer counts as live, and after `brokenMs` the connection is opened anew.
 */
const SILENCE = { staleMs: 3000, brokenMs: 5000 };
/** An unchanged cloud browser sends nothing. After this time, one picture is polled to check the connection. */
const POLL_AFTER_MS = 10_000;
const RETRY_MS = { first: 1000, max: 10_000 };
const retryDelayMs = (failures: number) => Math.min(RETRY_MS.max, RETRY_MS.first * 2 ** (failures - 1));

export type LiveFramesOptions = {
  target: LiveFrameTarget;
  /** Names the user and the screen. */
  frameKey: string;
  /** Shows the last known picture while there is no live one. */
  keepLast: boolean;
  /** Asks for sharp pictures, as long as the connection is fast enough. */
  detail: boolean;
  /** Asks the computer to share its screen again after sharing has stopped. */
  resume: boolean;
  /** Shown until the first live picture arrives. */
  initial?: Picture;
};

/**
 * Loads pictures from `start` until the function that `start` returns is called. The last picture stays
 * visible.
 */
export function createLiveFrames(options: LiveFramesOptions) {
  const { target, frameKey, keepLast, detail, initial } = options;
  const userId = session.getUserId();
  const isDeviceScreen = target.kind === 'device' && target.source === 'screen';
  const lastPicture = keepLast && !initial ? keptFrame(frameKey) : undefined;

  const status = createStore<LiveFrameStatus>('waiting');
  /** The computer's operating system doesn't allow recording the screen. */
  const isBlocked = createStore(false);
  const frameSize = createStore<Size | null>(lastPicture ?? null);
  const frameShown = createEvent<[LiveFrame]>();
  const slots = createFrameSlots({ initial: initial ?? lastPicture, checkLoaded, onShown, onFailed });

  let shownImage = (initial ?? lastPicture)?.image;
  let mustResume = options.resume;
  let wantsDetail = detail && isDeviceScreen;
  let hasBeenLive = false;

  let isRunning = false;
  let channel: FrameChannel | null = null;
  let isSocketLive = false;
  let failures = 0;
  let lastUpdateAt = 0;
  let lastLive: LiveFrame | null = null;
  let lastPolledImage = '';

  const isFresh = ({ arrivedAt }: LiveFrame) => Date.now() - arrivedAt < FRESH_MS;
  const isCurrent = () => isRunning && session.getUserId() === userId;
  /** While polls bring fresh pictures, the screen stays "live" without the socket. */
  const setProblem = (problem: LiveFrameStatus) => {
    if (lastLive?.via !== 'poll' || !isFresh(lastLive)) status.set(problem);
  };

  function checkLoaded(frame: LiveFrame) {
    if (!isCurrent() || (frame.via === 'socket' && !isSocketLive)) return 'skip';
    return frame.via === 'asleep' || isFresh(frame) ? 'show' : 'fail';
  }

  function onShown(frame: LiveFrame) {
    const { image, width, height, via } = frame;
    shownImage = image;
    if (via !== 'asleep') {
      lastLive = frame;
      hasBeenLive = true;
      status.set('live');
    }
    if (keepLast) keepFrame(frameKey, frame);
    const currentSize = frameSize.get();
    if (currentSize?.width !== width || currentSize.height !== height) frameSize.set({ width, height });
    if (via !== 'asleep') frameShown.emit(frame);
  }

  function onFailed({ via }: LiveFrame) {
    if (via !== 'asleep') setProblem('disconnected');
    channel?.fail();
  }

  function queuePicture(picture: Picture, via: LiveFrame['via'], arrivedAt: number, done?: () => void) {
    if (!isCurrent()) return done?.();
    lastUpdateAt = Date.now();
    slots.queue({ ...picture, via, arrivedAt, done });
  }

  function start(): () => void {
    if (status.get() === 'stopped') return () => {};
    let retryTimer: ReturnType<typeof setTimeout> | undefined;
    isRunning = true;
    isSocketLive = false;
    failures = 0;
    lastLive = null;
    lastUpdateAt = Date.now();
    lastPolledImage = '';
    status.set('waiting');

    const polls = createFramePolls({
      target,
      keepLast,
      onFrame(picture, askedAt) {
        queuePicture(picture, 'poll', askedAt);
        // The screen has changed although the socket reported nothing, so the socket is broken.
        if (isSocketLive && lastPolledImage && lastPolledImage !== picture.image) channel?.fail();
        lastPolledImage = picture.image;
      },
      onAsleep(picture) {
        if (!isSocketLive && !lastLive && picture.image !== shownImage)
          queuePicture(picture, 'asleep', Date.now());
      },
      onFailure(error) {
        if (isSocketLive) return channel?.fail();
        if (hasBeenLive || !isNotFound(error)) setProblem('disconnected');
      },
    });

    function connect() {
      channel = openFrameChannel({
        target,
        resume: mustResume,
        detail: wantsDetail,
        onMeta({ failed, stopped }) {
          isBlocked.set(target.kind === 'device' && failed === 'screen_permission');
          if (target.kind !== 'device' || !stopped) return;
          stop();
          status.set('stopped');
        },
        onFrame(picture, done) {
          isSocketLive = true;
          failures = 0;
          mustResume = false;
          lastPolledImage = '';
          polls.pause();
          queuePicture(picture, 'socket', Date.now(), done);
        },
        onRepeat(picture) {
          lastUpdateAt = Date.now();
          if (picture.image === shownImage) status.set('live');
          else if (!slots.isExpected(picture.image)) queuePicture(picture, 'socket', Date.now());
        },
        onTooHeavy() {
          wantsDetail = false;
        },
        onFail() {
          isSocketLive = false;
          failures += 1;
          setProblem(failures === 1 ? 'reconnecting' : 'disconnected');
          polls.start();
          retryTimer = setTimeout(connect, retryDelayMs(failures));
        },
      });
    }

    const checkTimer = setInterval(() => {
      const silentMs = Date.now() - lastUpdateAt;
      const isPollStale = !isSocketLive && lastLive !== null && !isFresh(lastLive);
      const isDeviceSilent = isDeviceScreen && silentMs > SILENCE.staleMs;
      if (status.get() === 'live' && (isPollStale || isDeviceSilent)) status.set('waiting');
      if (!isSocketLive) return;
      if (!isDeviceScreen && silentMs > POLL_AFTER_MS) polls.pollOnce();
      if (isDeviceScreen && silentMs > SILENCE.brokenMs) {
        wantsDetail = false;
        channel?.fail();
      }
    }, CHECK_INTERVAL_MS);

    function stop() {
      isRunning = false;
      clearTimeout(retryTimer);
      clearInterval(checkTimer);
      polls.stop();
      channel?.close();
      slots.clearQueue();
    }
    polls.start();
    connect();
    return stop;
  }

  return {
    status,
    isBlocked,
    frameSize,
    frameShown,
    slots: slots.slots,
    loaded: slots.loaded,
    failed: slots.failed,
    hasBeenLive: () => hasBeenLive,
    showNow(picture: Picture) {
      shownImage = picture.image;
      slots.showNow(picture);
    },
    start,
  };
}

export type LiveFrames = ReturnType<typeof createLiveFrames>;
