import { createQueue, type Queue } from '@/lib/queue';
import { removeFile } from '@/platform/files/fileSystem';
import { writeSafely } from '@/platform/files/safeFiles';
import { appState } from '@/platform/system/appState';

const WRITE_GAP_MS = 1000;
/** Serialising a long transcript blocks the app for a moment, so the change is drawn first. */
const MIN_DELAY_MS = 50;

/** Called when the write begins. Null: nothing is written. */
type GetText = () => string | null | Promise<string | null>;

type SingleFileQueue = {
  runInTurn: Queue;
  pendingWrite: { getText: GetText; done: Promise<void>; startNow(): void } | null;
  writtenAt: number;
};

/** `ended` resolves after `ms`, or when `skipPause` is called. */
function skippablePause(ms: number) {
  let skipPause = () => {};
  if (ms <= 0) return { ended: Promise.resolve(), skipPause };
  const ended = new Promise<void>((resolve) => {
    const timer = setTimeout(resolve, ms);
    skipPause = () => {
      clearTimeout(timer);
      resolve();
    };
  });
  return { ended, skipPause };
}

/** Writes files one operation after another, and each file at most once a second. */
export function createFileQueue() {
  const queuesByFile = new Map<string, SingleFileQueue>();

  function queueOf(uri: string): SingleFileQueue {
    const queue = queuesByFile.get(uri) ?? { runInTurn: createQueue(), pendingWrite: null, writtenAt: 0 };
    queuesByFile.set(uri, queue);
    return queue;
  }

  /** A write that is waiting for its pause to end begins at once. */
  function runNext<T>(uri: string, operation: () => Promise<T>): Promise<T> {
    const queue = queueOf(uri);
    queue.pendingWrite?.startNow();
    queue.pendingWrite = null;
    return queue.runInTurn(operation);
  }

  return {
    /** If a write is already waiting, it writes this newer text instead. */
    write(uri: string, getText: GetText): Promise<void> {
      const queue = queueOf(uri);
      if (queue.pendingWrite) {
        queue.pendingWrite.getText = getText;
        return queue.pendingWrite.done;
      }
      const remainingMs = queue.writtenAt + WRITE_GAP_MS - Date.now();
      // Limited, because the clock may have been set back.
      const delayMs = Math.min(WRITE_GAP_MS, Math.max(MIN_DELAY_MS, remainingMs));
      // In the background, Android may stop timers or end the app before the write, so there is no delay.
      const pause = skippablePause(appState.current() === 'active' ? delayMs : 0);
      const pendingWrite = { getText, startNow: pause.skipPause, done: Promise.resolve() };
      queue.pendingWrite = pendingWrite;
      pendingWrite.done = queue.runInTurn(async () => {
        await pause.ended;
        if (queue.pendingWrite === pendingWrite) queue.pendingWrite = null;
        const json = await pendingWrite.getText();
        if (json !== null) await writeSafely(uri, json);
        queue.writtenAt = Date.now();
      });
      return pendingWrite.done;
    },

    read: runNext,
    remove: (uri: string) => runNext(uri, () => removeFile(uri)),

    flush() {
      for (const { pendingWrite } of queuesByFile.values()) pendingWrite?.startNow();
    },

    async settled(): Promise<void> {
      await Promise.all([...queuesByFile.values()].map(({ runInTurn }) => runInTurn(async () => {})));
    },
  };
}
