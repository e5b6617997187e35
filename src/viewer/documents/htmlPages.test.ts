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
])('reads the spreadsheet’s message %s', (text, expected) => expect(sheetMessage(text)).toEqual(expected));

test('a spreadsheet’s zoom stays within its limits', () => {
  expect(pinchedZoom(INITIAL_ZOOM, 1, 9)).toBe(4);
  expect(pinchedZoom({ zoom: 1, minZoom: 0.4 }, 0.6, 0.1)).toBe(0.4);
  expect(pinchedZoom(INITIAL_ZOOM, 0.6, 2)).toBe(1.2);
});

test('a zoom message calls the function of the spreadsheet’s page', () => {
  const [, script = ''] = /<script>(.*?)<\/script>/s.exec(sheetViewerPage('', true)) ?? [];
  const zoomed = jest.fn();
  const window = { __qelSetSheetZoom: zoomed };
  let receive: (event: { data: unknown }) => void = () => {};
  new Function('window', 'addEventListener', script)(window, (_: string, listener: typeof receive) => {
    receive = listener;
  });
  receive({ data: zoomMessage(1.23456, 10.128, Number.NaN) });
  receive({ data: zoomMessage(2) });
  receive({ data: { something: 'else' } });
  expect(zoomed.mock.calls).toEqual([
    [1.2346, 10.13, undefined],
    [2, undefined, undefined],
  ]);
});

test('only models from our server are shown, because the page gets the access token', () => {
  const colors = { scheme: 'dark', bg: '#212121', accent: 'rgba(1,2,3,0.5)' } as const;
  const model = `${config.internationalOrigin}/api/knowledge-base/preview?file_id=1&as=model-v2`;
  const page = new URL(modelViewerPage(model, 'ja', colors) ?? '');
  expect(page.pathname + page.search).toBe('/model-viewer.html');
  expect([...new URLSearchParams(page.hash.slice(1))]).toEqual([
    ['src', model],
    ['lang', 'ja'],
    ['theme', 'dark'],
    ['bg', '#212121'],
  ]);
  expect(modelViewerPage('https://other.example/a.glb', 'ja', colors)).toBeNull();
});

test('HTML files get an empty localStorage and sessionStorage', () => {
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
  ['a spreadsheet', sheetViewerPage('', true), /\?\.|\?\?|\|\|=/],
  ['an HTML file', htmlPreviewPage('', false), /\?\?=|\|\|=|\bObject\.hasOwn\(/],
])('web views that are years old can run %s', (_, page, newSyntax) => expect(page).not.toMatch(newSyntax));
