import { apiRoot } from '@/api/origins/apiOrigins';
import { entryMime, isArchiveFile } from './archiveTypes';
import { kindOf, mimeOf } from './fileKind';

const OWN = `${apiRoot()}/sandbox/c1/files/download?path=x`;

test.each([
  ['image', 'image/png', 'clip.mp4', ''],
  ['image', 'video/mp4', 'x.PNG', ''],
  ['audio', undefined, 'note.opus', ''],
  ['pdf', 'application/octet-stream', 'a.pdf', OWN],
  ['markdown', 'text/markdown', undefined, ''],
  ['text', 'text/markdown; charset=utf-8', 'a.txt', ''],
  ['text', undefined, 'page.html', ''],
  ['text', undefined, 'main.swift', ''],
  ['other', undefined, 'swift', ''],
  ['archive', undefined, 'all.tar.gz', OWN],
  ['other', undefined, 'all.tar.gz', 'https://else.example/all.tar.gz'],
  ['other', undefined, 'inner.zip', `${OWN}&as=entry&entry=inner.zip`],
  ['other', undefined, 'Word.docx', ''],
])('a file shows as %s: %s, %s', (kind, mime, name, address) => {
  expect(kindOf(mime, name, address)).toBe(kind);
});

test.each([
  ['a.ZIP', 'image/png', true],
  ['a.b/backup.tzst', undefined, true],
  ['.tar.gz', 'application/gzip', false],
  ['archive', 'Application/X-Tar; x=1', true],
  ['report.docx', 'application/zip', false],
])('%s of type %s is an archive: %s', (name, mime, expected) => {
  expect(isArchiveFile(name, mime)).toBe(expected);
});

test('a type comes from the caller, else from the name', () => {
  expect(mimeOf({ name: 'a.txt', mime: 'text/csv' })).toBe('text/csv');
  expect(mimeOf({ name: 'photo.JPG', mime: 'application/octet-stream' })).toBe('image/jpeg');
  expect(mimeOf({ name: 'pdf' })).toBe('application/pdf');
  expect(mimeOf({ name: 'main.swift' })).toBe('text/plain');
  expect(mimeOf({ name: 'constructor' })).toBe('application/octet-stream');
  expect(['docs/README', 'docs.d/odd', '.env'].map(entryMime)).toEqual([
    'text/plain',
    'application/octet-stream',
    'application/octet-stream',
  ]);
});
