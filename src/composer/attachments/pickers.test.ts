import { userOfPickers } from '@test/platform/files/systemPickers';
import { photoLibrary } from '@test/platform/pictures/photoLibrary';
import { openedOutside } from '@test/platform/system/systemLinks';
import { MAX_FILE_BYTES } from '@/files/pickedFile';
import { askInSheet } from '@/ui/sheets/askInSheet';
import { pickerBusy } from './pickerAccess';
import {
  pickAvatarImage,
  pickDocuments,
  pickImageFromCamera,
  pickImagesFromLibrary,
  pickVideoFromLibrary,
} from './pickers';

jest.mock('@/ui/sheets/askInSheet', () => ({ askInSheet: jest.fn(async () => true) }));
const asked = () => jest.mocked(askInSheet).mock.calls.map(([{ title }]) => title);

beforeEach(() => {
  jest.useFakeTimers({ now: 1000 });
  jest.mocked(askInSheet).mockClear();
  Object.assign(userOfPickers, {
    access: { granted: true, canAsk: true },
    agrees: true,
    picks: [],
    opened: [],
  });
});
afterEach(() => jest.useRealTimers());

test('without camera access, a sheet leads to the settings once Android no longer asks', async () => {
  Object.assign(userOfPickers, { access: { granted: false, canAsk: true }, agrees: false });
  expect(await pickImageFromCamera()).toBeNull();
  expect(asked()).toEqual([]);
  userOfPickers.access.canAsk = false;
  expect(await pickImageFromCamera()).toBeNull();
  expect(asked()).toEqual(['Camera permission needed']);
  await null;
  expect(openedOutside).toEqual(['settings']);
  expect(userOfPickers.opened).toEqual([]);
});

test('opening the photo picker also asks for access to the library, for the row of recent photos', async () => {
  Object.assign(photoLibrary, { access: { granted: false, canAsk: true }, agrees: true });
  await pickImagesFromLibrary();
  expect(photoLibrary.access.granted).toBe(true);
});

test('an SVG among chosen photos is sent as a document', async () => {
  userOfPickers.picks = [{ uri: 'file:///c', name: 'c.svg', mimeType: 'image/svg+xml' }];
  expect(await pickImagesFromLibrary()).toMatchObject([{ name: 'c.svg', isImage: false }]);
});

test('photos and videos are returned with their details; a video that is too large is left out with a message', async () => {
  userOfPickers.picks = [
    { uri: 'file:///a/IMG.HEIC', libraryId: '7', size: 5 },
    { uri: 'file:///b.mov', isVideo: true, durationMs: 7400, mimeType: 'video/quicktime', name: 'b.mov' },
    { uri: 'file:///c.mov', isVideo: true, size: MAX_FILE_BYTES + 1 },
  ];
  expect(await pickImagesFromLibrary({ includeVideos: true, limit: 3 })).toEqual([
    {
      uri: 'file:///a/IMG.HEIC',
      name: 'image-1000.jpg',
      mime: 'image/heic',
      size: 5,
      isImage: true,
      mediaLibraryId: '7',
    },
    {
      uri: 'file:///b.mov',
      name: 'b.mov',
      mime: 'video/quicktime',
      isImage: false,
      isVideo: true,
      durationSec: 7.4,
    },
  ]);
  expect(asked()).toEqual(['Video too large']);
});

test("a single video can't be larger than the caller's limit", async () => {
  userOfPickers.picks = [{ uri: 'file:///c.mov', size: 11 }];
  expect(await pickVideoFromLibrary(11)).toMatchObject({ mime: 'video/mp4', size: 11, isVideo: true });
  expect(await pickVideoFromLibrary(10)).toBeNull();
  expect(asked()).toEqual(['Video too large']);
});

test('a picture chosen as a document counts as a picture', async () => {
  userOfPickers.picks = [
    { uri: 'file:///a', name: 'a.png', mimeType: 'image/png' },
    { uri: 'file:///b', name: 'b' },
    { uri: 'file:///c', name: 'c.svg', mimeType: 'image/svg+xml' },
  ];
  expect((await pickDocuments()).map(({ mime, isImage }) => [mime, isImage])).toEqual([
    ['image/png', true],
    ['application/octet-stream', false],
    ['image/svg+xml', false],
  ]);
});

test.each([
  ['without access', false, 1, 'AVATAR_PERMISSION_DENIED'],
  ['too large', true, 10_485_761, 'AVATAR_SOURCE_TOO_LARGE'],
])('a profile picture: %s', async (_, agrees, size, code) => {
  Object.assign(userOfPickers, { agrees, picks: [{ uri: 'file:///me.jpg', size }] });
  await expect(pickAvatarImage()).rejects.toMatchObject({ code });
});

test('the app counts as busy while a picker is open and shortly after', async () => {
  jest.advanceTimersByTime(10_000);
  expect(pickerBusy()).toBe(false);
  const picked = pickDocuments();
  expect(pickerBusy()).toBe(true);
  await picked;
  jest.advanceTimersByTime(2999);
  expect(pickerBusy()).toBe(true);
  jest.advanceTimersByTime(1);
  expect(pickerBusy()).toBe(false);
});
