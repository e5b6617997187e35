/*
 * Checks under which file name a picture or video reaches the system's album, and that the folder
 * for copies is empty afterwards, although saving fails.
 */
import { saveToLibraryAsync } from 'expo-media-library/legacy';
import { cacheFolder, listFolder, writeBase64 } from '../files/fileSystem';
import { saveToPhotos } from './photoAlbum';

jest.mock('../files/fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));
jest.mock('expo-media-library/legacy', () => ({ saveToLibraryAsync: jest.fn() }));

/**
 * The file "shot" has no extension, so in the first case ".png" can come only from this content.
 */
const PNG = 'iVBORw0KGgoAAAANSUhEUgAA';

test.each([
  ['shot', 'Two days', /save-photos\/[^/]+\/Two%20days\.png$/],
  ['shot', 'Clip.MOV', /\/Clip\.mov$/],
  ['Sea.png', 'Sea', /cache\/Sea\.png$/],
  // If these characters weren't encoded, Android would save the video as a picture.
  ['shot', "Tom's day!.mp4", /\/Tom%27s%20day%21\.mp4$/],
])('%s is saved to the album as %s', async (file, name, saved) => {
  const uri = `${cacheFolder}${file}`;
  await writeBase64(uri, PNG);
  // Every case fails on saving, which shows that the error reaches the caller and that the copy
  // goes all the same.
  jest.mocked(saveToLibraryAsync).mockRejectedValueOnce(new Error('full'));
  await expect(saveToPhotos(uri, name, 'image')).rejects.toThrow('full');
  expect(jest.mocked(saveToLibraryAsync).mock.lastCall?.[0]).toMatch(saved);
  expect(await listFolder(`${cacheFolder}save-photos/`)).toEqual([]);
});
