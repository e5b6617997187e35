/*
 * Checks that a stored photo becomes a data URI, and that unusable or oversized ones are refused
 * with the right code.
 */
import { imageToAvatarDataUrl } from '@/composer/pictures/avatarImage';
import { writeBase64 } from '@/platform/files/fileSystem';

const photo = (uri: string, size?: number) => ({
  uri,
  size,
  name: 'me.jpg',
  mime: 'image/jpeg',
  isImage: true,
});
const bytes = (count: number) => Buffer.alloc(count, 1).toString('base64');

test('a photo becomes a data: URI', async () => {
  await writeBase64('file:///photo.jpg', bytes(4));
  expect(await imageToAvatarDataUrl(photo('file:///photo.jpg'))).toBe(`data:image/jpeg;base64,${bytes(4)}`);
});

// 10 MB is 10 × 1024 × 1024 = 10,485,760 bytes, so these sizes are one byte over. In the third
// case the stated size alone is enough, as only 4 bytes are stored.
test.each([
  ['gone', null, undefined, 'AVATAR_INVALID_IMAGE'],
  ['empty', 0, undefined, 'AVATAR_INVALID_IMAGE'],
  ['said to be larger than 10 MB', 4, 10_485_761, 'AVATAR_SOURCE_TOO_LARGE'],
  ['larger than 10 MB', 10_485_761, undefined, 'AVATAR_SOURCE_TOO_LARGE'],
  ['still large as a small picture', 819_201, undefined, 'AVATAR_TOO_LARGE'],
])('a photo that is %s', async (_, stored, said, code) => {
  const uri = `file:///${code}-${stored}.jpg`;
  if (stored !== null) await writeBase64(uri, bytes(stored));
  await expect(imageToAvatarDataUrl(photo(uri, said))).rejects.toMatchObject({ code });
});
