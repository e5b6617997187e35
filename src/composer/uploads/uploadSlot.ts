import { ApiError } from '@/api/request/apiError';

const MAX_RUNNING = 3;
/** The total size of all running uploads. A single upload may be larger. */
const MAX_RUNNING_BYTES = 10 * 1024 * 1024;

type QueuedUpload = { bytes: number; start: () => void };

const queue: QueuedUpload[] = [];
let running = 0;
let runningBytes = 0;

/** First in, first out: small uploads don't overtake a large one. */
function startNextUpload() {
  for (let [next] = queue; next && running < MAX_RUNNING; [next] = queue) {
    if (running && runningBytes + next.bytes > MAX_RUNNING_BYTES) return;
    queue.shift();
    running += 1;
    runningBytes += next.bytes;
    next.start();
  }
}

/**
 * Runs an upload once there is a free slot. An aborted upload frees its slot at once, so that the next files
 * don't wait for it.
 */
export function inUploadSlot<T>(
  job: () => Promise<T>,
  /** The size of the file, 0 if unknown. */
  declaredBytes = 0,
  signal?: AbortSignal | null,
): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    let state: 'waiting' | 'running' | 'over' = 'waiting';

    const freeSlot = () => {
      signal?.removeEventListener('abort', abort);
      if (state === 'running') {
        running -= 1;
        runningBytes -= declaredBytes;
      }
      state = 'over';
      startNextUpload();
    };
    const entry: QueuedUpload = {
      bytes: declaredBytes,
      start() {
        state = 'running';
        const work = Promise.resolve().then(job);
        work.then(resolve, reject);
        const end = () => {
          // An aborted upload has already freed its slot.
          if (state === 'running') freeSlot();
        };
        work.then(end, end);
      },
    };
    const abort = () => {
      if (state === 'waiting') queue.splice(queue.indexOf(entry), 1);
      reject(new ApiError(0, 'Request cancelled'));
      freeSlot();
    };

    if (signal?.aborted) {
      reject(new ApiError(0, 'Request cancelled'));
      return;
    }
    signal?.addEventListener('abort', abort, { once: true });
    queue.push(entry);
    // Not at once, so that an upload that is aborted in the same moment never begins.
    queueMicrotask(startNextUpload);
  });
}
