import { createQueue, type Queue } from '@/lib/queue';
import { removeFile } from '@/platform/files/fileSystem';
import { writeSafely } from '@/platform/files/safeFiles';
import { appState } from '@/platform/system/appState';

/** A transcript that changes all the time is written once a second, not once a change. */
const WRITE_GAP_MS = 1000;
/** A long one takes a while to be written down: what is new in it shows first. */
const DRAWN_AFTER_MS = 50;

/** Makes the text when its turn comes; nothing when it need not be written any more. */
type TextMaker = () => string | null | Promise<string | null>;

type Lane = {
  inTurn: Queue;
  /** A write that has not begun: a newer one takes its place. */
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

/** Operations on one file run one after another, in the order asked for; different files don't wait. */
export function createFileQueue() {
  const lanes = new Map<string, Lane>();

  function laneOf(uri: string): Lane {
    const lane = lanes.get(uri) ?? { inTurn: createQueue(), waiting: null, wroteAt: 0 };
    lanes.set(uri, lane);
    return lane;
  }

  /** After everything asked for so far, without the pause between writes. */
  function next<T>(uri: string, operation: () => Promise<T>): Promise<T> {
    const lane = laneOf(uri);
    lane.waiting?.begin();
    lane.waiting = null;
    return lane.inTurn(operation);
  }

  return {
    /** Of the writes that wait, only the newest is done: it answers for all of them. */
    write(uri: string, text: TextMaker): Promise<void> {
      const lane = laneOf(uri);
      if (lane.waiting) {
        lane.waiting.text = text;
        return lane.waiting.done;
      }
      const gap = lane.wroteAt + WRITE_GAP_MS - Date.now();
      // The clock may have been set back since.
      const wait = Math.min(WRITE_GAP_MS, Math.max(DRAWN_AFTER_MS, gap));
      // Behind other apps nothing is drawn, and timers may stand still: what waits would go with the app.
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

    /** Begins every waiting write now. */
    flush() {
      for (const { waiting } of lanes.values()) waiting?.begin();
    },

    async settled(): Promise<void> {
      await Promise.all([...lanes.values()].map(({ inTurn }) => inTurn(async () => {})));
    },
  };
}
