/*
 * Checks which address and kind the viewer uses for an item, and how an address names a version.
 * The mocked origins decide which addresses count as the app's own, so `else.example` is a foreign
 * one.
 */
import { session } from '@/api/session/session';
import type { ViewerItem } from './viewerItem';
import { renderedFileUri, revisionOf, viewerTarget, withRevision } from './viewerTarget';

jest.mock('@/config', () => ({
  config: {
    internationalOrigin: 'https://qel.example',
    mainlandOrigin: 'https://cn.example',
    webOrigin: 'https://www.qel.example',
    webAliasHost: null,
  },
}));

const API = 'https://qel.example/api';
const ROOM = `${API}/rooms/r/attachments/a`;
const LIBRARY = `${API}/knowledge-base/download?file_id=7`;
const CHAT = `${API}/sandbox/c/files/download?path=a`;

beforeEach(() => session.setAuth({ id: 'u' }, '', ''));

// The last two columns are the address for display and that of the stored file. They differ only
// where the server converts the picture: SVGs get `image-v2`, other drawings `image-v1`. For the
// library, `as=slides` and `page=1` must vanish and `preview` becomes `download`; in an archive,
// the stored file still needs its `entry`.
test.each<[string, ViewerItem, string, string]>([
  ['a picture', { name: 'a.png', uri: ROOM }, ROOM, ROOM],
  ['a drawing of a room', { name: 'a.tif', uri: ROOM }, `${ROOM}?as=image-v1`, ROOM],
  ['an SVG of a room', { name: 'a.png', mime: 'image/svg+xml', uri: ROOM }, ROOM, ROOM],
  ['an SVG of a chat', { name: 'a.svg', uri: 'file:///a.svg', sourceUri: CHAT }, `${CHAT}&as=image-v2`, CHAT],
  [
    'a drawing of the library',
    { mime: 'image/x-tga', uri: `${API}/knowledge-base/preview?file_id=7&as=slides&page=1` },
    `${API}/knowledge-base/preview?file_id=7&as=image-v1`,
    LIBRARY,
  ],
  [
    'a drawing in an archive',
    { name: 'a.psd', uri: `${CHAT}&as=entry&entry=a.psd` },
    `${CHAT}&entry=a.psd&as=image-v1`,
    `${CHAT}&entry=a.psd&as=entry`,
  ],
  [
    'a drawing elsewhere',
    { name: 'a.psd', uri: 'https://else.example/a' },
    'https://else.example/a',
    'https://else.example/a',
  ],
])('shown and stored have their addresses: %s', (_, item, shown, stored) => {
  expect([renderedFileUri(item), renderedFileUri(item, false)]).toEqual([shown, stored]);
});

// In the first row the empty page is dropped and the remaining one is enough for `slides`,
// although the caller said `image`. Without pages, the caller's kind beats the file name.
test.each<[string, ViewerItem, string]>([
  ['pages come first', { kind: 'image', uri: ROOM, pages: ['', ROOM] }, 'slides'],
  ['but for tables', { kind: 'spreadsheet', uri: ROOM, pages: [ROOM] }, 'spreadsheet'],
  ['the caller knows', { kind: 'html', name: 'a.md', uri: LIBRARY }, 'html'],
  ['a preview of the server', { name: 'a.md', uri: LIBRARY }, 'markdown'],
  ['no preview', { name: 'a.docx', uri: 'https://else.example/a.docx' }, 'other'],
  ['a text alone', { name: 'a.txt', text: 'Hello' }, 'text'],
])('the kind of an item is found: %s', (_, item, kind) => {
  expect(viewerTarget(item, 'en').kind).toBe(kind);
});

test('an address can name a version', () => {
  // `rev=0` and `rev=x` are read as 0 and NaN. Both are falsy and thus mean the newest version.
  expect([`${LIBRARY}&rev=3`, `${LIBRARY}&rev=0`, `${LIBRARY}&rev=x`, 'x'].map(revisionOf)).toEqual([
    3,
    null,
    null,
    null,
  ]);
  expect(withRevision(`${LIBRARY}&rev=3`, 2)).toBe(`${LIBRARY}&rev=2`);
  expect(withRevision(`${LIBRARY}&rev=3`, null)).toBe(LIBRARY);
  // With no `rev` to remove, the address must come back unchanged. Writing it anew through
  // `searchParams` could turn `%20` into `+`.
  expect(withRevision(`${CHAT}%20b`, null)).toBe(`${CHAT}%20b`);
});
