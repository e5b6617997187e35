import { createQueue, type Queue } from '@/lib/queue';
import { removeFile } from '@/platform/files/fileSystem';
import { writeSafely } from '@/platform/files/safeFiles';
import { appState } from '@/platform/system/appState';

const WRITE_GAP_MS = 1000;
/** Serialising a long transcript blocks the app for a moment, so the change is drawn first. */
const DRAWN_AFTER_MS = 50;

type TextMaker = () => string | null | Promise<string | null>;

type Lane = {
  inTurn: Queue;
  waiting: { text: TextMaker; done: Promise<void>; begin(): void } | null;
  wroteAt: number;
};

function skippablePause(ms: number) {
  let skip = () => {};
  if (ms <= 0) return { over: Promise.resolve(), skip };
  const over = new Promise<void>((resolve) => {
    const timer = setTimeout(resolve, ms);
    skip = () => {
      clearTimeout(timer);
      resolve();
    };
  });
  return { over, skip };
}

export function createFileQueue() {
  const lanes = new Map<string, Lane>();

  function laneOf(uri: string): Lane {
    const lane = lanes.get(uri) ?? { inTurn: createQueue(), waiting: null, wroteAt: 0 };
    lanes.set(uri, lane);
    return lane;
  }

  /** A write that is waiting for its pause to end begins at once. */
  function next<T>(uri: string, operation: () => Promise<T>): Promise<T> {
    const lane = laneOf(uri);
    lane.waiting?.begin();
    lane.waiting = null;
    return lane.inTurn(operation);
  }

  return {
    /** If a write is already waiting, it writes this newer text instead. */
    write(uri: string, text: TextMaker): Promise<void> {
      const lane = laneOf(uri);
      if (lane.waiting) {
        lane.waiting.text = text;
        return lane.waiting.done;
      }
      const gap = lane.wroteAt + WRITE_GAP_MS - Date.now();
      // Limited, because the clock may have been set back.
      const wait = Math.min(WRITE_GAP_MS, Math.max(DRAWN_AFTER_MS, gap));
      // In the background, Android may stop timers or end the app before the write, so there is no delay.
      const pause = skippablePause(appState.current() === 'active' ? wait : 0);
      const waiting = { text, begin: pause.skip, done: Promise.resolve() };
      lane.waiting = waiting;
      waiting.done = lane.inTurn(async () => {
        await pause.over;
        if (lane.waiting === waiting) lane.waiting = null;
        const json = await waiting.text();
        if (json !== null) await writeSafely(uri, json);
        lane.wroteAt = Date.now();
      });
      return waiting.done;
    },

    read: next,
    remove: (uri: string) => next(uri, () => removeFile(uri)),

    flush() {
      for (const { waiting } of lanes.values()) waiting?.begin();
    },

    async settled(): Promise<void> {
      await Promise.all([...lanes.values()].map(({ inTurn }) => inTurn(async () => {})));
    },
  };
}
