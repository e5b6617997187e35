import { config } from '@/config';
import { htmlPreviewPage } from './htmlPreviewPage';
import { modelViewerPage } from './modelViewerPage';
import { pagedDocumentHtml } from './pagedDocumentHtml';
import { INITIAL_ZOOM, pinchedZoom, sheetMessage, sheetViewerPage, zoomMessage } from './sheetZoom';

test.each([
  [
    '{"type":"qel-sheet-zoom","minZoom":0.4,"zoom":0.6}',
    { type: 'zoom', change: { minZoom: 0.4, zoom: 0.6 } },
  ],
  ['{"type":"qel-sheet-zoom","minZoom":1.5,"zoom":2}', { type: 'zoom', change: { zoom: 2 } }],
  ['{"type":"qel-sheet-zoom","minZoom":0,"zoom":"2"}', { type: 'zoom', change: {} }],
  ['{"type":"qel-sheet-download"}', { type: 'download' }],
  [`{"type":"qel-sheet-download","more":"${'x'.repeat(1000)}"}`, null],
  ['{"type":"error"}', null],
  ['[1]', null],
  ['qel-sheet-download', null],
])('the page of a table says %s', (text, expected) => expect(sheetMessage(text)).toEqual(expected));

test('a table is enlarged within its limits', () => {
  expect(pinchedZoom(INITIAL_ZOOM, 1, 9)).toBe(4);
  expect(pinchedZoom({ zoom: 1, minZoom: 0.4 }, 0.6, 0.1)).toBe(0.4);
  expect(pinchedZoom(INITIAL_ZOOM, 0.6, 2)).toBe(1.2);
});

test('the page hears of a zoom as the call that it knows', () => {
  const [, script = ''] = /<script>(.*?)<\/script>/s.exec(sheetViewerPage('', true)) ?? [];
  const zoomed = jest.fn();
  const window = { __qelSetSheetZoom: zoomed };
  let hear: (event: { data: unknown }) => void = () => {};
  new Function('window', 'addEventListener', script)(window, (_: string, listener: typeof hear) => {
    hear = listener;
  });
  hear({ data: zoomMessage(1.23456, 10.128, Number.NaN) });
  hear({ data: zoomMessage(2) });
  hear({ data: { something: 'else' } });
  expect(zoomed.mock.calls).toEqual([
    [1.2346, 10.13, undefined],
    [2, undefined, undefined],
  ]);
});

test('only models of the service are drawn: the page gets the token with the address', () => {
  const look = { scheme: 'dark', bg: '#212121', accent: 'rgba(1,2,3,0.5)' } as const;
  const model = `${config.internationalOrigin}/api/knowledge-base/preview?file_id=1&as=model-v2`;
  const page = new URL(modelViewerPage(model, 'ja', look) ?? '');
  expect(page.pathname + page.search).toBe('/model-viewer.html');
  expect([...new URLSearchParams(page.hash.slice(1))]).toEqual([
    ['src', model],
    ['lang', 'ja'],
    ['theme', 'dark'],
    ['bg', '#212121'],
  ]);
  expect(modelViewerPage('https://other.example/a.glb', 'ja', look)).toBeNull();
});

test('a page in a file finds both storages empty and whole', () => {
  const [, script = ''] = /<script>([^<]*localStorage[^<]*)/.exec(htmlPreviewPage('', false)) ?? [];
  const window: Partial<Record<'localStorage' | 'sessionStorage', Storage>> = {};
  new Function('window', script)(window);
  const { localStorage, sessionStorage } = window;
  localStorage?.setItem('day', '1');
  expect([localStorage?.length, localStorage?.key(0), localStorage?.key(1)]).toEqual([1, 'day', null]);
  expect([localStorage?.getItem('day'), localStorage?.getItem('clear')]).toEqual(['1', null]);
  expect(sessionStorage?.length).toBe(0);
});

// An old web view runs nothing of a script with unknown syntax, so the document would never appear.
test.each([
  [
    'the pages of a document',
    pagedDocumentHtml([1], { backgroundColor: '#fff', borderColor: '#eee' }, 'nonce'),
    /\?\.|\?\?|\|\|=|\binset:/,
  ],
  ['a table', sheetViewerPage('', true), /\?\.|\?\?|\|\|=/],
  ['a page in a file', htmlPreviewPage('', false), /\?\?=|\|\|=|\bObject\.hasOwn\(/],
])('phones whose web view is years old show %s', (_, page, newer) => expect(page).not.toMatch(newer));
