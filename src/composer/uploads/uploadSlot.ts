import { ApiError } from '@/api/request/apiError';

const MAX_RUNNING = 3;
/** The total size of all running uploads. A single upload may be larger. */
const MAX_RUNNING_BYTES = 10 * 1024 * 1024;

type Entry = { bytes: number; start: () => void };

const waiting: Entry[] = [];
let running = 0;
let runningBytes = 0;

/** First in, first out: small uploads don't overtake a large one. */
function startNextUpload() {
  for (let [head] = waiting; head && running < MAX_RUNNING; [head] = waiting) {
    if (running && runningBytes + head.bytes > MAX_RUNNING_BYTES) return;
    waiting.shift();
    running += 1;
    runningBytes += head.bytes;
    head.start();
  }
}

/** An aborted upload frees its slot at once, so that the next files don't wait for it. */
export function inUploadSlot<T>(
  job: () => Promise<T>,
  declaredBytes = 0,
  signal?: AbortSignal | null,
): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    let state: 'waiting' | 'running' | 'over' = 'waiting';

    const leave = () => {
      signal?.removeEventListener('abort', cancel);
      if (state === 'running') {
        running -= 1;
        runningBytes -= declaredBytes;
      }
      state = 'over';
      startNextUpload();
    };
    const entry: Entry = {
      bytes: declaredBytes,
      start() {
        state = 'running';
        const work = Promise.resolve().then(job);
        work.then(resolve, reject);
        const end = () => state === 'running' && leave();
        work.then(end, end);
      },
    };
    const cancel = () => {
      if (state === 'waiting') waiting.splice(waiting.indexOf(entry), 1);
      reject(new ApiError(0, 'Request cancelled'));
      leave();
    };

    if (signal?.aborted) {
      reject(new ApiError(0, 'Request cancelled'));
      return;
    }
    signal?.addEventListener('abort', cancel, { once: true });
    waiting.push(entry);
    queueMicrotask(startNextUpload);
  });
}
