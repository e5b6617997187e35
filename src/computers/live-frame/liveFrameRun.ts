/*
 * Keeps the picture of a computer or cloud browser up to date from two sources, a WebSocket and
 * polling. Both begin together; a socket picture pauses the polls, and a failed socket restarts
 * them until a new connection, tried after a growing delay, brings pictures. Pictures from both go
 * through `take` into the slots, and `verdict` judges them once loaded, before they are shown and
 * change the status. A check each second answers long silence with a poll or a reconnection.
 */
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

const FRESH_MS = 4000;
const CHECK_MS = 1000;
/** A computer sends a message every second even if its screen doesn't change, so silence means trouble. */
const QUIET = { stale: 3000, broken: 5000 };
/** An unchanged cloud browser sends nothing. After this time, one picture is polled to check the connection. */
const LOOK_AFTER_MS = 10_000;
const RETRY = { first: 1000, most: 10_000 };

/**
 * Doubles from 1000 ms: failures 1 to 4 give 1000, 2000, 4000 and 8000 ms, and the fifth would
 * give 16,000, cut to 10,000.
 */
const retryDelay = (failures: number) => Math.min(RETRY.most, RETRY.first * 2 ** Math.min(failures - 1, 4));

export type LiveFramesOptions = {
  target: LiveFrameTarget;
  frameKey: string;
  keepLast: boolean;
  detail: boolean;
  resume: boolean;
  initial?: Picture;
};

/**
 * Loads pictures from `start` until the function that `start` returns is called. The last picture stays
 * visible.
 */
export function createLiveFrames(options: LiveFramesOptions) {
  const { target, frameKey, keepLast, detail, initial } = options;
  const userId = session.getUserId();
  const isScreen = target.kind === 'device' && target.source === 'screen';
  const remembered = keepLast && !initial ? keptFrame(frameKey) : undefined;

  const status = createStore<LiveFrameStatus>('waiting');
  const isBlocked = createStore(false);
  const frameSize = createStore<Size | null>(remembered ?? null);
  const frameShown = createEvent<[LiveFrame]>();
  const slots = createFrameSlots({ initial: initial ?? remembered, verdict, onShown, onFailed });

  let displayed = (initial ?? remembered)?.image;
  let mustResume = options.resume;
  // Once turned off, it stays off for later connections, also after a stop and a new `start`,
  // which doesn't reset it.
  let wantsDetail = detail && isScreen;
  let hasBeenLive = false;

  let isRunning = false;
  let channel: FrameChannel | null = null;
  let isLive = false;
  let failures = 0;
  let lastUpdateAt = 0;
  let lastLive: LiveFrame | null = null;
  let lastPolledImage = '';

  // For polls `arrivedAt` is the time of asking, so a slow answer counts as old: one that took
  // 4000 ms is no longer fresh.
  const isFresh = ({ arrivedAt }: LiveFrame) => Date.now() - arrivedAt < FRESH_MS;
  const isCurrent = () => isRunning && session.getUserId() === userId;
  // A polled picture that is still fresh keeps the status as it is, so a lost socket isn't
  // reported while polling works.
  const setTrouble = (trouble: LiveFrameStatus) => {
    if (lastLive?.via !== 'poll' || !isFresh(lastLive)) status.set(trouble);
  };

  // A socket picture that finishes loading after its connection failed is skipped, since showing
  // it would set the status back to live. Polled pictures don't depend on the connection, but a
  // stale one fails.
  function verdict(frame: LiveFrame) {
    if (!isCurrent() || (frame.via === 'socket' && !isLive)) return 'skip';
    return frame.via === 'kept' || isFresh(frame) ? 'show' : 'fail';
  }

  function onShown(frame: LiveFrame) {
    const { image, width, height, via } = frame;
    displayed = image;
    if (via !== 'kept') {
      lastLive = frame;
      hasBeenLive = true;
      status.set('live');
    }
    if (keepLast) keepFrame(frameKey, frame);
    const known = frameSize.get();
    if (known?.width !== width || known.height !== height) frameSize.set({ width, height });
    if (via !== 'kept') frameShown.emit(frame);
  }

  // Ends the connection even if the picture was polled. While a retry is pending the channel is
  // already closed and its `fail` does nothing, so no second retry is scheduled.
  function onFailed({ via }: LiveFrame) {
    if (via !== 'kept') setTrouble('disconnected');
    channel?.fail();
  }

  function take(picture: Picture, via: LiveFrame['via'], arrivedAt: number, done?: () => void) {
    if (!isCurrent()) return done?.();
    lastUpdateAt = Date.now();
    slots.queue({ ...picture, via, arrivedAt, done });
  }

  function start(): () => void {
    if (status.get() === 'stopped') return () => {};
    let retry: ReturnType<typeof setTimeout> | undefined;
    [isRunning, isLive, failures, lastLive, lastUpdateAt] = [true, false, 0, null, Date.now()];
    lastPolledImage = '';
    status.set('waiting');

    const polls = createFramePolls({
      target,
      keepLast,
      onFrame(picture, askedAt) {
        take(picture, 'poll', askedAt);
        // The screen has changed although the socket reported nothing, so the socket is broken.
        if (isLive && lastPolledImage && lastPolledImage !== picture.image) channel?.fail();
        // The first poll after a socket picture has nothing to compare with, because the socket's
        // `onFrame` empties this. It takes two polls with different pictures to fail the socket.
        lastPolledImage = picture.image;
      },
      onKept(picture) {
        if (!isLive && !lastLive && picture.image !== displayed) take(picture, 'kept', Date.now());
      },
      onFailure(error) {
        if (isLive) return channel?.fail();
        // Before the first live picture, "not found" leaves the status alone, as the browser may
        // be asleep.
        if (hasBeenLive || !isNotFound(error)) setTrouble('disconnected');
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
          // `isLive` must be true before the picture has loaded, or `verdict` would skip it. With
          // `failures` at 0, the next loss is retried after 1000 ms again.
          [isLive, failures, mustResume, lastPolledImage] = [true, 0, false, ''];
          polls.pause();
          take(picture, 'socket', Date.now(), done);
        },
        onSame(picture) {
          lastUpdateAt = Date.now();
          if (picture.image === displayed) status.set('live');
          else if (!slots.isExpected(picture.image)) take(picture, 'socket', Date.now());
        },
        onTooHeavy() {
          wantsDetail = false;
        },
        onFail() {
          isLive = false;
          failures += 1;
          setTrouble(failures === 1 ? 'reconnecting' : 'disconnected');
          polls.start();
          retry = setTimeout(connect, retryDelay(failures));
        },
      });
    }

    const check = setInterval(() => {
      const quietMs = Date.now() - lastUpdateAt;
      const isStale = !isLive && lastLive !== null && !isFresh(lastLive);
      if (status.get() === 'live' && (isStale || (isScreen && quietMs > QUIET.stale))) status.set('waiting');
      if (!isScreen && isLive && quietMs > LOOK_AFTER_MS) polls.pollOnce();
      // With the last update at 0 and checks on whole seconds, the status turns to waiting at 4000
      // ms and the connection fails at 6000 ms, because 3000 and 5000 aren't over the limits.
      if (!isScreen || !isLive || quietMs <= QUIET.broken) return;
      wantsDetail = false;
      channel?.fail();
    }, CHECK_MS);

    function stop() {
      isRunning = false;
      clearTimeout(retry);
      clearInterval(check);
      polls.stop();
      // `close` doesn't call `onFail`, so no retry follows the stop.
      channel?.close();
      slots.drop();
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
    // A function, because a plain value would stay false in the returned object.
    hasBeenLive: () => hasBeenLive,
    put(picture: Picture) {
      displayed = picture.image;
      slots.put(picture);
    },
    start,
  };
}

export type LiveFrames = ReturnType<typeof createLiveFrames>;
