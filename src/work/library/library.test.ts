import { relTime } from '@/i18n/dateLabels';
import { t } from '@/i18n/translation';
import { dateBucket } from './dateBuckets';
import { pickedKind } from './downloadLibraryFiles';
import { fileBadge } from './fileBadge';
import { hasPageThumb, isImageFile } from './fileThumbnails';
import { isWorkspaceFile } from './libraryFiles';
import { librarySourceChats, sourceChatTitle } from './sourceChats';

test.each([
  ['a folder', { type: 'folder', path: '/Plans' }, false],
  ['in a reserved folder', { type: 'file', path: '/Chat notes/2024/a.md' }, false],
  ['beside a reserved folder', { type: 'file', path: '/Chat notes-old/x.txt' }, true],
  ['without type and path', {}, true],
])('whether a file is listed as the user’s own: %s', (_, file, expected) => {
  expect(isWorkspaceFile(file)).toBe(expected);
});

test.each([
  ['Quarterly.XLSX', 'XLS'],
  ['photo.GIF', 'GIF'],
  ['photo.jpeg', 'IMG'],
  ['archive.tar.gz', 'GZ'],
  ['Makefile', 'MAKE'],
  ['ends in a dot.', 'FILE'],
  ['', 'FILE'],
])('the badge of "%s" is %s', (name, label) => {
  expect(fileBadge(name).label).toBe(label);
});

test('the chats from which files come: newest first, with the title that their first file has', () => {
  const file = (id: string, title: string | null, modified?: string) => ({
    source_conversation_id: id,
    source_title: title,
    modified,
  });
  const files = [
    file('undated', null, 'soon'),
    file('old', 'Old', '2024-01-01'),
    {},
    file('new', 'New', '2024-01-02'),
    file('old', 'Renamed', '2024-01-03'),
  ];
  expect(librarySourceChats(files)).toEqual([
    { id: 'old', title: 'Old', count: 2 },
    { id: 'new', title: 'New', count: 1 },
    { id: 'undated', title: '', count: 1 },
  ]);
  expect([' AI 助手 ', null, ' Trip '].map((title) => sourceChatTitle(title, t))).toEqual([
    t('drawer.assistant'),
    t('drawer.newChat'),
    'Trip',
  ]);
});

test('chats show fewer formats as pictures than lists of files do', () => {
  const kind = (name: string, mime_type = '') => {
    const { isImage, isVideo } = pickedKind({ name, mime_type }, 'file:///a');
    return isImage ? 'image' : isVideo ? 'video' : 'file';
  };
  expect([kind('a.HEIC'), kind('a.bmp'), kind('a', 'video/mp4')]).toEqual(['image', 'file', 'video']);
  expect([isImageFile('a.bmp'), isImageFile('a.svg'), isImageFile('a', 'image/svg+xml')]).toEqual([
    true,
    false,
    true,
  ]);
  expect([hasPageThumb('a.xlsx'), hasPageThumb('a.csv'), hasPageThumb('pdf')]).toEqual([true, false, false]);
});

describe('the section and age of a file', () => {
  const now = new Date(2024, 2, 20, 0, 20);
  beforeEach(() => jest.useFakeTimers({ now }));
  afterEach(() => jest.useRealTimers());

  test.each([
    [new Date(2024, 2, 21), 'today', 'Just now', '刚刚'],
    [new Date(2024, 2, 19, 23, 50), 'yesterday', '30m ago', '30 分钟前'],
    [new Date(2024, 2, 19, 22, 0), 'yesterday', 'Yesterday', '昨天'],
    [new Date(2024, 2, 14), 'week', 'Mar 14', '3月14日'],
    [new Date(2024, 2, 13, 23, 59), 'month', 'Mar 13', '3月13日'],
    [new Date(2023, 2, 5), 'older', 'Mar 5, 2023', '2023年3月5日'],
    [0, 'older', '', ''],
  ] as const)('%s', (at, bucket, english, chinese) => {
    const time = Number(at);
    expect([dateBucket(time), relTime(time, 'en'), relTime(time, 'zh-CN')]).toEqual([
      bucket,
      english,
      chinese,
    ]);
  });
});
