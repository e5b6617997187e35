import {
  archiveChildren,
  archiveFolderAt,
  archiveListing,
  buildArchiveTree,
  isArchiveAncestor,
} from './archiveListing';

const listingOf = (...entries: object[]) => archiveListing({ entries });
const names = (...paths: string[]) =>
  archiveChildren(buildArchiveTree(listingOf(...paths.map((path) => ({ path }))).entries)).map(
    ({ name }) => name,
  );

test('missing or wrong counts are computed from the entries', () => {
  const entries = [{ path: 'a/', size: 9 }, { path: 'a/b.txt', size: '12' }, { path: './/' }, null, 'x'];
  const counted = { total: 2, files: 1, bytes: 12, truncated: false };
  expect(archiveListing({ entries })).toMatchObject(counted);
  expect(archiveListing({ entries, total: 1, files: -3, bytes: 'many' })).toMatchObject(counted);
  expect(archiveListing({ entries, total: 7000, files: '7.9', truncated: true })).toMatchObject({
    total: 7000,
    files: 7,
    truncated: true,
  });
  expect(() => archiveListing({ entries: {} })).toThrow();
});

test('files are found in their folders, and keep the paths by which they are requested', () => {
  const root = buildArchiveTree(
    listingOf(
      { path: './docs//a.md', size: 1 },
      { path: '../../etc/passwd' },
      { path: '__proto__/constructor', size: 5 },
      { path: 'docs/a.md', size: 2 },
      { path: 'docs/', modified: '2026-01-02T09:00:00' },
    ).entries,
  );
  expect(archiveFolderAt(root, 'docs')).toMatchObject({ path: 'docs', modified: '2026-01-02T09:00:00' });
  expect([...(archiveFolderAt(root, 'docs')?.files.values() ?? [])]).toMatchObject([
    { name: 'a.md', path: 'docs/a.md', size: 2 },
  ]);
  expect(archiveFolderAt(root, '../../etc')?.files.get('passwd')?.path).toBe('../../etc/passwd');
  expect(archiveFolderAt(root, '__proto__')?.files.get('constructor')?.size).toBe(5);
  expect(archiveFolderAt(root, 'docs/none')).toBeNull();
});

test('folders come first, and numbers in names are sorted by value', () => {
  expect(names('file10', 'File2', 'a.txt', 'A.txt', 'z/1', 'file9')).toEqual([
    'z',
    'A.txt',
    'a.txt',
    'File2',
    'file9',
    'file10',
  ]);
});

test.each([
  ['', 'a', true],
  ['a', 'a/b/c', true],
  ['a', 'ab/c', false],
  ['a', 'a', false],
])('"%s" contains "%s": %s', (path, otherPath, expected) => {
  expect(isArchiveAncestor(path, otherPath)).toBe(expected);
});
