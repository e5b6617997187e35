/**
 * Checks how an address and a file name become a place in the cache. The module is required only
 * after the settings are in place, because it picks its primary origin while loading.
 */
type Entries = typeof import('./mediaEntry');

let entries: Entries;
beforeAll(() => {
  Reflect.set(globalThis, 'durivSettings', {
    internationalOrigin: 'https://one.example',
    webOrigin: 'https://two.example',
    mainlandOrigin: 'https://cn.example',
  });
  entries = require('./mediaEntry');
});

const file = 'https://one.example/api/rooms/1/attachments/2?w=5';

test.each([
  'https://one.example/api/rooms/1/attachments/2?token=abc&w=5&_r=3',
  'https://two.example/api/rooms/1/attachments/2?w=5',
  'https://cn.example/app-api/rooms/1/attachments/2?w=5&token=x',
])('%s is the same file', (address) => {
  // The two names differ on purpose: only their extension may count.
  expect(entries.mediaEntry(address, 'a.png')).toEqual(entries.mediaEntry(file, 'b.png'));
});

test('each picture has its own file, and other addresses have none', () => {
  // The added digit turns `w=5` into `w=50`, which is another picture.
  expect(entries.mediaEntry(`${file}0`)).not.toEqual(entries.mediaEntry(file));
  expect(entries.mediaEntry('file:///a.png')).toBeNull();
});

// Playlists, extensions longer than 12 characters and those with other signs than letters and
// digits fall back to ".bin".
test.each([
  ['photo.JPG?x=1', '.jpg'],
  ['archive.tar.gz#a.b', '.gz'],
  ['noext', '.bin'],
  ['a.b-c', '.bin'],
  ['x.abcdefghijklm', '.bin'],
  ['film.M3U8', '.bin'],
])('%s ends in %s', (hint, expected) => {
  expect(entries.extensionOf(hint)).toBe(expected);
});
