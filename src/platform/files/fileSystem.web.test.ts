/*
 * Stores a file of each type and checks what kind of address `displayUri` makes of it.
 */
import '@test/browserPage';
import { resolveObjectURL } from 'node:buffer';
import { writeContent } from './browserFiles';
import { cacheFolder, displayUri } from './fileSystem.web';

test.each([
  ['image/svg+xml', 'data:'],
  ['text/html', 'blob:'],
  ['image/png', 'blob:image/png'],
])('opened in a tab, a file of type %s can’t run scripts of the app’s origin', async (type, expected) => {
  const uri = `${cacheFolder}file`;
  await writeContent(uri, new Blob(['<svg/>'], { type }));
  const address = await displayUri(uri);
  // A Blob without a type adds nothing after "blob:", and a data: address has no Blob to look up.
  expect(`${new URL(address).protocol}${resolveObjectURL(address)?.type ?? ''}`).toBe(expected);
});
