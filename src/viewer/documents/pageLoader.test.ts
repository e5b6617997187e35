import { ApiError } from '@/api/request/apiError';
import { loadPages } from './pageLoader';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function opened(count: number, maxDistance = Number.POSITIVE_INFINITY) {
  const asked: number[] = [];
  const ends = new Map<number, { arrive: (uri: string) => void; fail: (why: unknown) => void }>();
  const onPage = jest.fn();
  const onFailure = jest.fn();
  const loading = loadPages({
    count,
    maxDistance,
    onPage,
    onFailure,
    fetchPage: (page) =>
      new Promise((resolve, reject) => {
        asked.push(page);
        ends.set(page, { arrive: resolve, fail: reject });
      }),
  });
  const end = async (page: number, status?: number) => {
    if (status === undefined) ends.get(page)?.arrive(`file:///${page}`);
    else ends.get(page)?.fail(new ApiError(status, 'No page'));
    for (let turn = 0; turn < 5; turn += 1) await null;
  };
  return { loading, asked, end, onPage, onFailure };
}

test('three pages at a time, those next to the reader first', async () => {
  const { loading, asked, end } = opened(12);
  expect(asked).toEqual([0, 1, 2]);
  loading.moveTo(6);
  for (const page of [0, 1, 2, 6, 7, 5, 8, 9, 4]) await end(page);
  expect(asked).toEqual([0, 1, 2, 6, 7, 5, 8, 9, 4, 10, 3, 11]);
});

test('a page that fails holds up no other, and comes once the trouble has passed', async () => {
  const { asked, end, onPage, onFailure } = opened(4);
  await end(0, 500);
  await end(1, 404);
  await end(2);
  expect(asked).toEqual([0, 1, 2, 3]);
  await jest.advanceTimersByTimeAsync(1000);
  await end(0);
  await jest.advanceTimersByTimeAsync(600_000);
  expect(asked).toEqual([0, 1, 2, 3, 0]);
  expect(onFailure.mock.calls).toEqual([[1, false]]);
  expect(onPage.mock.calls.map(([page]) => page)).toEqual([2, 0]);
});

test.each([
  [500, false],
  [0, true],
])('a page that fails twice with status %d is reported, and tried again', async (status, isOffline) => {
  const { asked, end, onFailure } = opened(1);
  await end(0, status);
  await jest.advanceTimersByTimeAsync(1000);
  await end(0, status);
  expect(onFailure.mock.calls).toEqual([[0, isOffline]]);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(asked).toEqual([0, 0, 0]);
});

test('where data costs money, far pages wait until the reader comes near', async () => {
  const { loading, asked, end } = opened(100, 2);
  for (const page of [0, 1, 2]) await end(page);
  expect(asked).toEqual([0, 1, 2]);
  loading.moveTo(50);
  expect(asked).toEqual([0, 1, 2, 50, 51, 49]);
});

test('a document that was left asks for nothing more, and hears of nothing', async () => {
  const { loading, asked, end, onPage } = opened(9);
  loading.stop();
  await end(0);
  await end(1, 500);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(asked).toHaveLength(3);
  expect(onPage).not.toHaveBeenCalled();
});
