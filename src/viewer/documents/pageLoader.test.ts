import { loadPages } from './pageLoader';

/** A document whose pages arrive when the test says so. */
function opened(count: number, reach = Number.POSITIVE_INFINITY) {
  const asked: number[] = [];
  const ends = new Map<number, { arrive: (uri: string) => void; fail: () => void }>();
  const onPage = jest.fn();
  const onFailure = jest.fn();
  const loading = loadPages({
    count,
    reach,
    onPage,
    onFailure,
    fetchPage: (page) =>
      new Promise((resolve, reject) => {
        asked.push(page);
        ends.set(page, { arrive: resolve, fail: reject });
      }),
  });
  const end = async (page: number, how: 'arrive' | 'fail' = 'arrive') => {
    ends.get(page)?.[how](`file:///${page}`);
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

test('a page that fails holds up no other', async () => {
  const { asked, end, onPage, onFailure } = opened(4);
  await end(0, 'fail');
  await end(1);
  expect(asked).toEqual([0, 1, 2, 3]);
  expect(onFailure.mock.calls).toEqual([[0]]);
  expect(onPage.mock.calls).toEqual([[1, 'file:///1']]);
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
  await end(1, 'fail');
  expect(asked).toHaveLength(3);
  expect(onPage).not.toHaveBeenCalled();
});
