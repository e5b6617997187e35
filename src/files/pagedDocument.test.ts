import { pagedDocument, pageImageUrl, pageRatio, pageTier } from './pagedDocument';

test.each([
  ['cut', { count: 250, total_count: 300 }, { count: 100, total: 300, truncated: true }],
  ['numbers as texts', { count: '3.9', deck: 'yes' }, { count: 3, total: 3, truncated: false, deck: true }],
  ['nonsense', { count: {}, pages: 'many', hash: 5 }, { count: 0, total: 0, sizes: [], hash: '' }],
  [
    'odd pages',
    { count: 2, pages: [null, ['8', 'x']] },
    {
      sizes: [
        [0, 0],
        [8, 0],
      ],
    },
  ],
  ['nothing', null, { count: 0, deck: true, v2: false }],
])('a manifest is read with care: %s', (_, manifest, expected) => {
  expect(pagedDocument(manifest, true)).toMatchObject(expected);
});

test('pages have an address for each content and width where the server keeps several', () => {
  const address = 'https://qel.example/api/rooms/r/attachments/a?as=slides&manifest=3';
  const page = (version: number) =>
    new URL(pageImageUrl(address, pagedDocument({ count: 3, hash: 'h1', version }), 2, 960)).search;
  expect(page(1)).toBe('?manifest=3&as=slide&page=2');
  expect(page(3)).toBe('?manifest=3&as=slide&page=2&w=960&h=h1');
});

test('a page without a size has that of the first, or the usual one', () => {
  const ratio = (pages: unknown, page = 0) => pageRatio(pagedDocument({ pages }), page);
  expect(ratio([[1000, 500]], 4)).toBe(2);
  expect(ratio([[0, 100]])).toBe(16 / 9);
  expect(ratio([])).toBe(16 / 9);
});

test.each([
  [390, 3, 1440],
  [390, 2, 960],
  [320, 1.5, 480],
  [500, 0, 960],
  [480, 5, 1440],
])('a screen %i wide with %d pixels a point takes pages of %i', (width, ratio, tier) => {
  expect(pageTier(width, ratio)).toBe(tier);
});
