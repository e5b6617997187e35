import { userOfPickers } from '@test/platform/systemPickers';
import { writeBase64 } from '@/platform/fileSystem';
import { imageToAvatarDataUrl, pickAvatarImage } from './avatarImage';

const photo = (size: number | null) => ({ uri: 'file:///photo.jpg', name: null, mimeType: null, size });
const bytes = (count: number) => Buffer.alloc(count, 1).toString('base64');

test('a chosen photo becomes a data address', async () => {
  userOfPickers.picks = photo(4);
  await writeBase64('file:///photo.jpg', bytes(4));
  const picked = await pickAvatarImage();
  expect(picked && (await imageToAvatarDataUrl(picked))).toBe(`data:image/jpeg;base64,${bytes(4)}`);
});

test('without access to the photos nothing is picked', async () => {
  userOfPickers.givesAccess = false;
  await expect(pickAvatarImage()).rejects.toMatchObject({ code: 'AVATAR_PERMISSION_DENIED' });
  userOfPickers.givesAccess = true;
});

test.each([
  ['gone', null, null, 'AVATAR_INVALID_IMAGE'],
  ['empty', 0, null, 'AVATAR_INVALID_IMAGE'],
  ['said to be larger than 10 MB', 4, 10_485_761, 'AVATAR_SOURCE_TOO_LARGE'],
  ['larger than 10 MB', 10_485_761, null, 'AVATAR_SOURCE_TOO_LARGE'],
  ['still large as a small picture', 819_201, null, 'AVATAR_TOO_LARGE'],
])('a photo that is %s', async (_, stored, said, code) => {
  const uri = `file:///${code}-${stored}.jpg`;
  if (stored !== null) await writeBase64(uri, bytes(stored));
  await expect(imageToAvatarDataUrl({ uri, size: said })).rejects.toMatchObject({ code });
});
