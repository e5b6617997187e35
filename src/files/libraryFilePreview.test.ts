import { viewerTarget } from '@/files/viewerTarget';
import { libraryFilePreview } from './libraryFilePreview';

test.each([
  ['plan.PDF', {}, 'slides', '?file_id=f&as=slides&manifest=3'],
  ['plan', { extension: '.xlsx' }, 'spreadsheet', '?file_id=f&as=spreadsheet-html-v9&lang=en'],
  ['site.html', { mime: 'text/html; charset=utf-8' }, 'html', '?file_id=f'],
  ['boat.svg', {}, 'image', '?file_id=f&as=image-v2'],
  ['IMG_1.HEIC', {}, 'image', '?file_id=f&as=image-v1'],
  ['coast.jpg', { size: 5, modified: '2026' }, 'image', '?file_id=f&_cache_v=2026%3A5'],
  ['notes.md', {}, 'markdown', '?file_id=f&as=text'],
])('%s of the library (%p) shows as %s', (name, more, kind, query) => {
  const target = viewerTarget(libraryFilePreview({ fileId: 'f', name, ...more }), 'en');
  expect([target.kind, new URL(target.uri).search]).toEqual([kind, query]);
});
