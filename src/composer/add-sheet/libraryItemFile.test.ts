/*
 * Checks how a library item becomes a file to attach: which MIME type it gets, and from which size
 * a video is refused. The file system and the sheet are mocked, so that `pick` decides the size
 * and notices can be counted.
 */
import { MAX_FILE_BYTES } from '@/files/pickedFile';
import { fileInfo } from '@/platform/files/fileSystem';
import { askInSheet } from '@/ui/sheets/askInSheet';
import { pickedFile } from './libraryItemFile';

jest.mock('@/ui/sheets/askInSheet', () => ({ askInSheet: jest.fn(async () => true) }));
jest.mock('@/platform/files/fileSystem', () => ({ cacheFolder: 'file:///', fileInfo: jest.fn() }));

/**
 * Without a `size`, the mock reports a file that does not exist, and so one whose size is unknown.
 */
const pick = (name: string, kind: 'photo' | 'video', size?: number) => {
  jest
    .mocked(fileInfo)
    .mockResolvedValue(
      size === undefined ? { exists: false } : { exists: true, isFolder: false, size, modifiedAt: 0 },
    );
  return pickedFile({
    id: '7',
    kind,
    name,
    uri: 'file:///library/7',
    durationSec: kind === 'video' ? 59.6 : 0,
  });
};

// The kind decides before the name does: `clip.png` is a video and becomes `video/mp4`. `scan` has
// no extension and falls back to JPEG.
test.each([
  ['IMG.1.HEIC', 'photo', 'image/heic'],
  ['scan', 'photo', 'image/jpeg'],
  ['MOV.MOV', 'video', 'video/quicktime'],
  ['clip.png', 'video', 'video/mp4'],
] as const)('%s is sent as what it is', async (name, kind, mime) => {
  expect(await pick(name, kind, 5)).toMatchObject({
    name,
    mime,
    size: 5,
    isImage: kind === 'photo',
    mediaLibraryId: '7',
  });
});

test.each([
  ['of unknown size', undefined, 0],
  ['as large as allowed', MAX_FILE_BYTES, 0],
  ['a byte larger', MAX_FILE_BYTES + 1, 1],
])('a video %s', async (_, size, notices) => {
  // Keeps a notice from one case from being counted in the next.
  jest.mocked(askInSheet).mockClear();
  expect((await pick('a.mp4', 'video', size)) === null).toBe(notices > 0);
  expect(askInSheet).toHaveBeenCalledTimes(notices);
});
