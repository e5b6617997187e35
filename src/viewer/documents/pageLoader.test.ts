import { ApiError } from '@/api/request/apiError';
import { loadPages } from './pageLoader';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function startLoading(count: number, maxDistance = Number.POSITIVE_INFINITY) {
  const requestedPages: number[] = [];
  const requests = new Map<number, { succeed: (uri: string) => void; fail: (reason: unknown) => void }>();
  const onPage = jest.fn();
  const onFailure = jest.fn();
  const loading = loadPages({
    count,
    maxDistance,
    onPage,
    onFailure,
    fetchPage: (page) =>
      new Promise((resolve, reject) => {
        requestedPages.push(page);
        requests.set(page, { succeed: resolve, fail: reject });
      }),
  });
  const finish = async (page: number, status?: number) => {
    if (status === undefined) requests.get(page)?.succeed(`file:///${page}`);
    else requests.get(page)?.fail(new ApiError(status, 'No page'));
    for (let turn = 0; turn < 5; turn += 1) await null;
  };
  return { loading, requestedPages, finish, onPage, onFailure };
}

test('loads three pages at a time, nearest to the current page first', async () => {
  const { loading, requestedPages, finish } = startLoading(12);
  expect(requestedPages).toEqual([0, 1, 2]);
  loading.moveTo(6);
  for (const page of [0, 1, 2, 6, 7, 5, 8, 9, 4]) await finish(page);
  expect(requestedPages).toEqual([0, 1, 2, 6, 7, 5, 8, 9, 4, 10, 3, 11]);
});

test('a failed page doesn’t delay others, and is loaded again after a temporary failure', async () => {
  const { requestedPages, finish, onPage, onFailure } = startLoading(4);
  await finish(0, 500);
  await finish(1, 404);
  await finish(2);
  expect(requestedPages).toEqual([0, 1, 2, 3]);
  await jest.advanceTimersByTimeAsync(1000);
  await finish(0);
  await jest.advanceTimersByTimeAsync(600_000);
  expect(requestedPages).toEqual([0, 1, 2, 3, 0]);
  expect(onFailure.mock.calls).toEqual([[1, false]]);
  expect(onPage.mock.calls.map(([page]) => page)).toEqual([2, 0]);
});

test.each([
  [500, false],
  [0, true],
])('a page that fails twice with status %d is reported, and tried again', async (status, isOffline) => {
  const { requestedPages, finish, onFailure } = startLoading(1);
  await finish(0, status);
  await jest.advanceTimersByTimeAsync(1000);
  await finish(0, status);
  expect(onFailure.mock.calls).toEqual([[0, isOffline]]);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(requestedPages).toEqual([0, 0, 0]);
});

test('with a maximum distance, further pages aren’t loaded until the user comes closer', async () => {
  const { loading, requestedPages, finish } = startLoading(100, 2);
  for (const page of [0, 1, 2]) await finish(page);
  expect(requestedPages).toEqual([0, 1, 2]);
  loading.moveTo(50);
  expect(requestedPages).toEqual([0, 1, 2, 50, 51, 49]);
});

test('after `stop`, no page is requested or reported', async () => {
  const { loading, requestedPages, finish, onPage } = startLoading(9);
  loading.stop();
  await finish(0);
  await finish(1, 500);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(requestedPages).toHaveLength(3);
  expect(onPage).not.toHaveBeenCalled();
});
