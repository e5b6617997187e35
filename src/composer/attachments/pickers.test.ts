import { outboxRow } from '@test/outboxRow';
import { filesOnDisk } from '@test/platform/files/fileSystem';
import { userOfPickers } from '@test/platform/files/systemPickers';
import { photoLibrary } from '@test/platform/pictures/photoLibrary';
import { openedOutside } from '@test/platform/system/systemLinks';
import { restartApp } from '@test/restartApp';
import type * as Outboxes from '@/cache/outbox/outboxStore';
import type * as Drafts from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { MAX_FILE_BYTES } from '@/files/pickedFile';
import type * as FileSystem from '@/platform/files/fileSystem';
import { TAKEN_PHOTOS } from '@/platform/files/pickedCopies';
import { askInSheet } from '@/ui/sheets/askInSheet';
import { pickerBusy } from './pickerAccess';
import type * as Pickers from './pickers';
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

test('photos chosen days ago are deleted, except those of drafts and of messages that still wait', async () => {
  jest.useFakeTimers({ now: 1000, doNotFake: ['setImmediate'] });
  restartApp();
  const { writeText }: typeof FileSystem = require('@/platform/files/fileSystem');
  const { keepComposerDraft }: typeof Drafts = require('@/composer/drafts/composerDrafts');
  const { openOutbox }: typeof Outboxes = require('@/cache/outbox/outboxStore');
  const choose = async (name: string) => {
    await writeText(TAKEN_PHOTOS + name, 'pixels');
    return { uri: TAKEN_PHOTOS + name, name, mime: 'image/jpeg', isImage: true };
  };
  await choose('sent.jpg');
  keepComposerDraft('anna', 'c1', { ...emptyDraft(), files: [await choose('drafted.jpg')] });
  // On a full device, a message keeps the chosen photo in place of a copy.
  const waiting = outboxRow('q1', { files: [await choose('waiting.jpg')] });
  await openOutbox('anna', 'c2').update(() => [waiting]);

  jest.setSystemTime(4 * 86_400_000);
  const { pickImagesFromLibrary: pick }: typeof Pickers = require('./pickers');
  await pick();
  const left = () => Object.keys(filesOnDisk()).flatMap((path) => /ImagePicker\/(.*)/.exec(path)?.[1] ?? []);
  while (left().includes('sent.jpg')) await new Promise(setImmediate);
  await new Promise(setImmediate);
  expect(left()).toEqual(['drafted.jpg', 'waiting.jpg']);
});
