/*
 * Checks with fake time when failed queries are requested again. `show` subscribes to a query that
 * fails with a given status until `heal` is called, and the tests count its reads. Two mechanisms
 * add up: one immediate retry by React Query within a load, and the client's refetch interval
 * between loads.
 */
import { environmentManager, QueryObserver } from '@tanstack/react-query';
import { noteReconnect } from '@/api/connection/reconnects';
import { ApiError } from '@/api/request/apiError';
import { queryClient } from './queryClient';

// If `window` is missing, React Query believes that it runs on a server, where it never retries.
beforeAll(() => environmentManager.setIsServer(() => false));
beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  queryClient.clear();
  jest.useRealTimers();
});

function show(status: number) {
  let well = false;
  const read = jest.fn(async () => {
    if (!well) throw new ApiError(status, 'failed');
    return 'read';
  });
  const observer = new QueryObserver(queryClient, {
    queryKey: ['projects', status],
    queryFn: read,
    retryDelay: 1,
  });
  // Both the refetch interval and the refetch after a reconnect need a subscribed observer, so
  // nothing is repeated after `leave`.
  const leave = observer.subscribe(() => {});
  return {
    read,
    leave,
    data: () => observer.getCurrentResult().data,
    heal: () => {
      well = true;
    },
    fail: () => {
      well = false;
      return observer.refetch();
    },
  };
}

test('a query that failed for a temporary reason is loaded again later', async () => {
  const projects = show(503);
  await jest.advanceTimersByTimeAsync(10);
  expect(projects.read).toHaveBeenCalledTimes(2);
  await jest.advanceTimersByTimeAsync(5000);
  // The first pause of 5 s has ended, and the second load also read twice: 2 + 2 = 4.
  expect(projects.read).toHaveBeenCalledTimes(4);
  projects.heal();
  await jest.advanceTimersByTimeAsync(10_000);
  expect(projects.data()).toBe('read');
  await jest.advanceTimersByTimeAsync(300_000);
  expect(projects.read).toHaveBeenCalledTimes(5);
  projects.leave();
});

test('after a success, the pauses start again from the shortest', async () => {
  const projects = show(503);
  await jest.advanceTimersByTimeAsync(60_000);
  projects.heal();
  await jest.advanceTimersByTimeAsync(60_000);
  void projects.fail();
  await jest.advanceTimersByTimeAsync(10);
  const reads = projects.read.mock.calls.length;
  // Four loads failed before the success at about 75 s. If they still counted, this fifth failure
  // would wait 60 s, not 5 s.
  await jest.advanceTimersByTimeAsync(5000);
  expect(projects.read.mock.calls.length).toBeGreaterThan(reads);
  projects.leave();
});

test('it is loaded at once when the network is back', async () => {
  const projects = show(0);
  await jest.advanceTimersByTimeAsync(10);
  projects.heal();
  // The first pause still has almost 5 s to run, so only the reconnect can cause the next read.
  noteReconnect();
  await jest.advanceTimersByTimeAsync(10);
  expect(projects.data()).toBe('read');
  projects.leave();
});

test("a query that the server refused isn't repeated", async () => {
  const project = show(404);
  await jest.advanceTimersByTimeAsync(10);
  noteReconnect();
  await jest.advanceTimersByTimeAsync(300_000);
  // The first read and its immediate retry; neither the interval nor the reconnect adds another.
  expect(project.read).toHaveBeenCalledTimes(2);
  project.leave();
});
