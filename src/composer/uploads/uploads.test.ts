/*
 * Checks the three parts that staged uploads are built from: the queue that limits how many run
 * together, the retries with their growing waits, and the stored progress. The queue keeps its
 * counters at module level, so each queue test has to end all its uploads, or the next one would
 * find slots taken. Time is real in the queue tests and faked in the retry tests, while `settle`
 * lets pending promise work finish in both.
 */
import { setAppPhase } from '@test/platform/system/appState';
import { ApiError } from '@/api/request/apiError';
import { getStagedUpload, STAGED_UPLOAD_FAILED, setStagedUpload } from './uploadProgress';
import { retryStagedUploadsNow, STAGED_UPLOAD_TRIES, withUploadRetries } from './uploadRetries';
import { inUploadSlot } from './uploadSlot';

const MB = 1024 * 1024;
/**
 * `setImmediate` fires after the pending microtasks, so by then queued uploads have started and
 * promise chains have moved on.
 */
const settle = () => new Promise(setImmediate);

/**
 * Queues one upload per size, in MB. `started` collects the indexes in the order in which the jobs
 * really begin; a job runs until its `end` is called.
 */
function slotOf(sizes: readonly number[]) {
  const started: number[] = [];
  const uploads = sizes.map((size, index) => {
    let end = () => {};
    const source = new AbortController();
    const over = new Promise<void>((resolve) => {
      end = resolve;
    });
    const job = () => {
      started.push(index);
      return over;
    };
    // Turns a rejection into its message, so a cancelled upload can be awaited like a finished
    // one.
    const result = inUploadSlot(job, size * MB, source.signal).catch(({ message }: Error) => message);
    return { end, cancel: () => source.abort(), result };
  });
  const endAll = () => {
    for (const { end } of uploads) end();
  };
  return { started, uploads, endAll };
}

// With 4, 4, 4, 0 the first two add up to 8 MB; a third would make 12, so it waits, and the empty
// file waits behind it although it would fit. The 50 MB file may start only because nothing else
// runs.
test.each([
  ['three small ones at a time', [1, 1, 1, 1], [0, 1, 2]],
  ['no more than 10 MB together', [4, 4, 4, 0], [0, 1]],
  ['a large one alone, the small ones wait behind it', [50, 1, 0], [0]],
])('uploads run: %s', async (_, sizes, running) => {
  const { started, uploads, endAll } = slotOf(sizes);
  await settle();
  expect(started).toEqual(running);
  // Also ends jobs that haven't begun: they finish as soon as they get a slot, which lets the
  // whole queue drain.
  endAll();
  await Promise.all(uploads.map(({ result }) => result));
  await settle();
  expect(started).toEqual(sizes.map((_size, index) => index));
});

test('removing a file frees its upload slot at once', async () => {
  const { started, uploads, endAll } = slotOf([150, 60, 1]);
  await settle();
  // The waiting upload goes first. In the other order, the slot freed by upload 0 would go to
  // upload 1, whose job would then still begin.
  uploads[1]?.cancel();
  uploads[0]?.cancel();
  await settle();
  expect(started).toEqual([0, 2]);
  expect(await uploads[0]?.result).toBe('Request cancelled');
  expect(await uploads[1]?.result).toBe('Request cancelled');

  // The removed upload ends late, which must not free a second slot.
  const next = slotOf([60]);
  // Upload 2 still runs with 1 MB, so 60 MB more don't fit. If this late end were counted again,
  // the queue would look empty and `next` would start too early.
  uploads[0]?.end();
  await settle();
  expect(next.started).toEqual([]);
  endAll();
  await settle();
  expect(next.started).toEqual([0]);
  next.endAll();
  await settle();
});

describe('retries', () => {
  // `settle` needs the real `setImmediate`; with a fake one it would never resolve.
  beforeEach(() => jest.useFakeTimers({ doNotFake: ['setImmediate'] }));
  afterEach(() => jest.useRealTimers());

  const failing = (status: number) =>
    jest.fn(async () => {
      throw new ApiError(status, 'no');
    });

  test('wait longer and longer, ten attempts in all', async () => {
    const upload = failing(503);
    const startedAt = Date.now();
    const waits: number[] = [];
    const onWait = () => waits.push(Date.now() - startedAt);
    const result = withUploadRetries(upload, { tries: STAGED_UPLOAD_TRIES, onWait }).catch(() => 'failed');
    await jest.advanceTimersByTimeAsync(180_000);
    expect(await result).toBe('failed');
    // The waits last 2, 4, 8 and 15 seconds, then 30 each, and these are the sums at which each
    // wait begins. The tenth try comes at 179 seconds, just within the 180 that are advanced.
    expect(waits).toEqual([0, 2, 6, 14, 29, 59, 89, 119, 149].map((seconds) => seconds * 1000));
    expect(upload).toHaveBeenCalledTimes(10);
  });

  // 404 isn't a temporary failure. 503 is, so in the second case only `keepGoing` stops the
  // retries.
  test.each([
    [
      'an error that no retry mends',
      (upload: () => Promise<never>) => withUploadRetries(upload, { tries: 10 }),
      404,
    ],
    [
      'a file that nobody needs',
      (upload: () => Promise<never>) => withUploadRetries(upload, { tries: 10, keepGoing: () => false }),
      503,
    ],
  ])('end at once for %s', async (_, run, status) => {
    const upload = failing(status);
    await expect(run(upload)).rejects.toMatchObject({ status });
    expect(upload).toHaveBeenCalledTimes(1);
  });

  test('come at once when the app returns, and end when the file is removed', async () => {
    const upload = failing(0);
    const source = new AbortController();
    const result = withUploadRetries(upload, { tries: 10, signal: source.signal }).catch(() => 'failed');
    // The first try has failed by now and its wait is pending. The fake clock is never moved in
    // this test, so the further tries can only come from waits that were ended early.
    await settle();
    setAppPhase('background');
    setAppPhase('active');
    await settle();
    expect(upload).toHaveBeenCalledTimes(2);
    retryStagedUploadsNow();
    await settle();
    expect(upload).toHaveBeenCalledTimes(3);
    // Ends the wait too, but the check after it sees the abort and throws the last error instead
    // of trying a fourth time.
    source.abort();
    expect(await result).toBe('failed');
    expect(upload).toHaveBeenCalledTimes(3);
  });
});

test.each([
  [37.6, 38],
  [150, 100],
  [-5, 0],
  [STAGED_UPLOAD_FAILED, STAGED_UPLOAD_FAILED],
  [null, undefined],
])('progress %p is kept as %p', (given, kept) => {
  // Starts from a known value, so that null is seen to remove an entry. -1 is kept as the failure
  // mark, while -5 is clamped to 0 like a percentage.
  setStagedUpload('file:///a', 50);
  setStagedUpload('file:///a', given);
  expect(getStagedUpload('file:///a')).toBe(kept);
});
