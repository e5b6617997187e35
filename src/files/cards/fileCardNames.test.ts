import { t } from '@/i18n/translation';
import {
  chatFileBucket,
  chatFileSubtitle,
  fileCardKind,
  fileExtOf,
  fileSaveName,
  fileSubtitle,
  fileTitle,
} from './fileCardNames';

test.each([
  ['.bashrc', undefined, '', 'file'],
  ['data.tar.gz', undefined, 'gz', 'archive'],
  ['photo.JPG', null, 'jpg', 'image'],
  ['x', '.PDF', 'pdf', 'document'],
  ['talk.key', '', 'key', 'presentation'],
  ['photo\u202egpj.exe\u202c', '', 'exe', 'file'],
])('%s with %p ends in "%s": %s', (name, given, ext, kind) => {
  expect(fileExtOf(name, given)).toBe(ext);
  expect(fileCardKind(ext)).toBe(kind);
});

test.each([
  ['Report.PDF', 'pdf', 'Report', 'Report.PDF'],
  ['Report.pdf', 'docx', 'Report.pdf', 'Report.pdf.docx'],
  [' a.md ', 'md', 'a', 'a.md'],
  ['data.tar', 'gz', 'data.tar', 'data.tar.gz'],
  ['notes', '', 'notes', 'notes'],
  ['  ', 'png', '', 'file.png'],
  // The hidden character reverses the direction of the text: this name is displayed as "photoexe.jpg".
  ['photo\u202egpj.exe', 'exe', 'photogpj', 'photogpj.exe'],
  [`photo.jpg${' '.repeat(90)}.exe`, 'exe', 'photo.jpg ', 'photo.jpg .exe'],
])('"%s" with %s is titled "%s" and saved as %s', (name, ext, title, saved) => {
  expect([fileTitle(name, ext), fileSaveName(name, ext)]).toEqual([title, saved]);
});

test('a subtitle contains the kind, extension, version and whether the user uploaded the file', () => {
  expect(fileSubtitle(t, 'pdf', 3)).toBe('Document · PDF · v3');
  expect(fileSubtitle(t, '', 1)).toBe('File');
  const picture = { type: 'image', name: 'a.png', origin: 'upload', version: 1 };
  expect(chatFileSubtitle(t, picture)).toBe('Image · PNG · Uploaded');
  expect(chatFileSubtitle(t, { ...picture, type: 'app', version: 4 })).toBe('App');
});

describe('the age of a file', () => {
  beforeAll(() => jest.useFakeTimers({ now: new Date(2026, 2, 10, 0, 30) }));
  afterAll(() => jest.useRealTimers());

  test.each([
    [new Date(2026, 2, 10, 23), 'today'],
    [new Date(2026, 2, 12), 'today'],
    [new Date(2026, 2, 9, 23, 59), 'week'],
    [new Date(2026, 2, 4), 'week'],
    [new Date(2026, 2, 3, 23, 59), 'older'],
  ])('%p: %s', (time, age) => expect(chatFileBucket(time.toISOString())).toBe(age));
  test('without a time', () => expect(chatFileBucket('')).toBe('older'));
});
