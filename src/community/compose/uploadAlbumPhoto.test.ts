/*
 * Uploads a photo with a readable position in its metadata to a running test service, then
 * downloads it to see what others would get.
 */
import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { writeBase64 } from '@test/platform/files/fileSystem';

const service = liveService();

test('the place where a photo was taken is removed', async () => {
  const anna = await startClient(service.origins().international, undefined, { follows: false });
  const { uploadAlbumPhoto }: typeof import('./uploadAlbumPhoto') = require('./uploadAlbumPhoto');
  const uri = 'file:///data/app/cache/garden.jpg';
  // In latin1 each character becomes one byte. UTF-8 would turn '\xff' into two and spoil the
  // markers.
  const place = Buffer.from('\xff\xd8\xff\xe1\0\x10Exif\0\0N 52.52\xff\xd9', 'latin1');
  await writeBase64(uri, place.toString('base64'));
  const { id } = await uploadAlbumPhoto({ uri, name: 'garden.jpg', mime: 'image/jpeg', isImage: true });
  const posted = await fetch(anna.api.kbFileUrl(id));
  // An error response wouldn't contain the position either, so the next check means nothing
  // without this one.
  expect(posted.ok).toBe(true);
  expect(await posted.text()).not.toContain('52.52');
  anna.leave();
});
