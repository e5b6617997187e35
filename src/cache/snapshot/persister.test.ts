/*
 * Checks what the snapshot of the query cache carries from one run of the app to the next. A test
 * usually starts a run, subscribes with `keepSnapshot`, sets query data and lets fake time pass
 * until the files are written. It then starts another run, which has to get its content from those
 * files through `restoreSnapshot`. The files outlive `startApp` and are cleared before each test,
 * so the order of write, restart and restore matters.
 */
import { filesOnDisk, resetFileSystem, writeText } from '@test/platform/files/fileSystem';
import { restartApp } from '@test/restartApp';
import { session } from '@/api/session/session';

/**
 * Has to cover the write delay of `keepSnapshot`; with a shorter gap the timer wouldn't have fired
 * and no file would exist yet.
 */
const WRITE_GAP_MS = 5000;
const HOUR_MS = 3_600_000;

function startApp() {
  restartApp();
  // These are required after the restart rather than imported above, so that a run works with its
  // own query client and its own record of written files.
  const { queryClient }: typeof import('@/cache/queryClient') = require('@/cache/queryClient');
  const { purgeQueryCaches }: typeof import('@/cache/purgeQueryCaches') = require('@/cache/purgeQueryCaches');
  const snapshot: typeof import('./keepSnapshot') = require('./keepSnapshot');
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  return { queryClient, purgeQueryCaches, session, ...snapshot };
}

const snapshotFiles = () => Object.keys(filesOnDisk()).filter((path) => path.includes('rq-cache'));

beforeEach(() => {
  jest.useFakeTimers({ now: 1_700_000_000_000 });
  resetFileSystem();
});
afterEach(() => jest.useRealTimers());

test('the next run starts with the answers of this one', async () => {
  const first = startApp();
  first.keepSnapshot();
  const threads = Array.from({ length: 250 }, (_, id) => ({ id: String(id), kind: 'chat' }));
  first.queryClient.setQueryData(['threads'], { threads, unread_total: 0 });
  first.queryClient.setQueryData(['search-chats', 'x'], []);
  for (const id of ['a', 'b', 'c', 'd', 'e']) {
    // Gives each chat a different time of update, which decides which chats are kept: here the
    // latest three.
    await jest.advanceTimersByTimeAsync(1);
    first.queryClient.setQueryData(['messages', id], [{ id: 1, is_user: true, content: id }]);
  }
  // The timer started with the first change, but the cache is copied when it fires, so the chats
  // added later are in the same write.
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
  // The list is cut to one page in a copy for the file; the running app keeps all 250 threads.
  expect(first.queryClient.getQueryData<{ threads: unknown[] }>(['threads'])?.threads).toHaveLength(250);

  const next = startApp();
  await next.restoreSnapshot();
  expect(next.queryClient.getQueryData(['threads'])).toEqual({
    threads: threads.slice(0, 100),
    unread_total: 0,
  });
  expect(next.queryClient.getQueryData(['search-chats', 'x'])).toBeUndefined();
  const chats = next.queryClient.getQueryCache().findAll({ queryKey: ['messages'] });
  expect(chats.map(({ queryKey }) => queryKey[1])).toEqual(['c', 'd', 'e']);
  expect(chats[0]?.state).toMatchObject({ status: 'success', data: [{ id: '1', content: 'c' }] });
});

test('only what changed is written again', async () => {
  const { queryClient, keepSnapshot } = startApp();
  keepSnapshot();
  queryClient.setQueryData(['projects'], { projects: [1] });
  queryClient.setQueryData(['bots'], ['old']);
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
  const projects = Object.entries(filesOnDisk()).find(([, text]) => text.includes('"projects":[1]'));
  // The disk is emptied while the run still remembers what it wrote, so a file that appears
  // afterwards must have been written again.
  resetFileSystem();

  queryClient.setQueryData(['bots'], ['new']);
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
  // Without this check, a search that found no file would let the next expectation pass for the
  // wrong reason.
  expect(projects).toBeDefined();
  expect(Object.keys(filesOnDisk())).not.toContain(projects?.[0]);
  expect(Object.values(filesOnDisk()).join()).toContain('"new"');
});

test('a snapshot of yesterday is not shown', async () => {
  const first = startApp();
  first.keepSnapshot();
  first.queryClient.setQueryData(['bots'], []);
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);

  // One hour more than the maximum age of 24 hours.
  jest.setSystemTime(Date.now() + 25 * HOUR_MS);
  const next = startApp();
  await next.restoreSnapshot();
  expect(next.queryClient.getQueryData(['bots'])).toBeUndefined();
});

test('with daily use, only the projects of the last week stay', async () => {
  const first = startApp();
  first.keepSnapshot();
  first.queryClient.setQueryData(['project', 'old'], { id: 'old' });
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
  const storedAfterDays = async (days: number) => {
    for (let day = 0; day < days; day += 1) {
      // Steps of 23 hours keep the snapshot itself within its maximum age, while the restored
      // project keeps its old time of update. The new threads below cause a write in each run.
      jest.setSystemTime(Date.now() + 23 * HOUR_MS);
      const next = startApp();
      await next.restoreSnapshot();
      next.keepSnapshot();
      next.queryClient.setQueryData(['threads'], { threads: [] });
      await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
    }
    return Object.values(filesOnDisk()).join().includes('"old"');
  };
  // The calls run one after the other, so their days add up: 6 × 23 = 138 hours is within the 168
  // hours of a week, 8 × 23 = 184 is not.
  expect([await storedAfterDays(6), await storedAfterDays(2)]).toEqual([true, false]);
});

test('a damaged file costs its own answer only', async () => {
  const first = startApp();
  first.keepSnapshot();
  first.queryClient.setQueryData(['bots'], ['whole']);
  first.queryClient.setQueryData(['friends'], ['damaged']);
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
  const damaged = Object.entries(filesOnDisk()).find(([, text]) => text.includes('damaged'))?.[0];
  // JSON that breaks off in the middle, as after an incomplete write. The index still lists the
  // query, but its data can't be read.
  await writeText(`file://${damaged}`, '{"data":');

  const next = startApp();
  await next.restoreSnapshot();
  expect(next.queryClient.getQueryData(['bots'])).toEqual(['whole']);
  expect(next.queryClient.getQueryData(['friends'])).toBeUndefined();
});

test.each([
  ['of a moment ago, since when a change may not have been written', 1000],
  ['from before the clock was set back', -HOUR_MS],
])('an answer %s is read again', async (_, passed) => {
  const first = startApp();
  first.keepSnapshot();
  first.queryClient.setQueryData(['bots'], ['old']);
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);

  jest.setSystemTime(Date.now() + passed);
  const next = startApp();
  await next.restoreSnapshot();
  expect(next.queryClient.getQueryData(['bots'])).toEqual(['old']);
  // In the first case the answer is about 6 s old, 5 until the write and 1 more, so by age alone
  // it would be fresh. It is stale because restoring invalidates every query.
  expect(
    next.queryClient
      .getQueryCache()
      .find({ queryKey: ['bots'] })
      ?.isStaleByTime(30_000),
  ).toBe(true);
});

test('neither the access token nor a paused mutation is ever stored', async () => {
  await session.setAuth({ id: 'me' }, 'secret-token', 'refresh');
  const { queryClient, keepSnapshot } = startApp();
  keepSnapshot();
  const { onlineManager }: typeof import('@tanstack/react-query') = require('@tanstack/react-query');
  // While offline, `execute` pauses the mutation together with its variables, and paused mutations
  // are what React Query would put into a snapshot by default.
  onlineManager.setOnline(false);
  const login = queryClient.getMutationCache().build(queryClient, { mutationFn: async () => {} });
  login.execute({ password: 'secret-word' });
  queryClient.setQueryData(
    ['friends'],
    [{ avatar: 'http://localhost:4810/api/knowledge-base/preview?file_id=1&token=secret-token' }],
  );
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);

  const stored = Object.values(filesOnDisk()).join();
  // Proves that the write took place, so the missing secrets below aren't just the result of an
  // empty disk.
  expect(stored).toContain('file_id=1');
  expect(stored).not.toContain('secret');
});

test('nothing of an account is left after its caches were purged', async () => {
  const first = startApp();
  first.keepSnapshot();
  first.queryClient.setQueryData(['bots'], ['mine']);
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
  await first.purgeQueryCaches();
  // Clearing the cache raises events that start another write. With no queries left, that write
  // has to remove the folder instead of creating a new index.
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
  expect(snapshotFiles()).toEqual([]);
});

test("a crash while accounts change doesn't show another account's data", async () => {
  const first = startApp();
  await first.session.setAuth({ id: 'anna' }, 'a', 'a');
  first.keepSnapshot();
  first.queryClient.setQueryData(['bots'], ['hers']);
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
  // The account changes without a purge, as if the app had ended in between. The files of the
  // first account are still there, but the next run reads the folder of the second.
  await first.session.setAuth({ id: 'ben' }, 'b', 'b');

  const next = startApp();
  await next.restoreSnapshot();
  expect(next.queryClient.getQueryData(['bots'])).toBeUndefined();
});

test('an account that changes while the snapshot is read gets nothing of it', async () => {
  const first = startApp();
  await first.session.setAuth({ id: 'anna' }, 'a', 'a');
  first.keepSnapshot();
  first.queryClient.setQueryData(['bots'], ['hers']);
  await jest.advanceTimersByTimeAsync(WRITE_GAP_MS);
  const kept = Object.entries(filesOnDisk());

  // Each round lets the restore run one microtask turn longer before the account changes, from 0
  // to 59, so that the change falls between different steps of reading.
  for (let steps = 0; steps < 60; steps += 1) {
    // The purge in the previous round deleted the files.
    for (const [path, text] of kept) await writeText(`file://${path}`, text);
    const next = startApp();
    await next.session.load();
    const restored = next.restoreSnapshot();
    for (let step = 0; step < steps; step += 1) await null;
    const signedIn = next.session.setAuth({ id: 'ben' }, 'b', 'b');
    await next.purgeQueryCaches();
    await Promise.all([restored, signedIn]);
    // The number of steps is on both sides only so that a failure shows in which round it
    // happened.
    expect([steps, next.queryClient.getQueryData(['bots'])]).toEqual([steps, undefined]);
    // The next round has to start as the account to which the files belong, or it would find
    // nothing to restore and prove nothing.
    await next.session.setAuth({ id: 'anna' }, 'a', 'a');
  }
});
