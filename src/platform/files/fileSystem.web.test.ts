import '@test/browserPage';
import { resolveObjectURL } from 'node:buffer';
import { writeContent } from './browserFiles';
import { cacheFolder, displayUri } from './fileSystem.web';

test.each([
  ['image/svg+xml', ''],
  ['text/html', ''],
  ['image/png', 'image/png'],
])('%s is shown as "%s": in a tab of its own a page would run as the app', async (type, shownAs) => {
  const uri = `${cacheFolder}file`;
  await writeContent(uri, new Blob(['<svg/>'], { type }));
  const shown = resolveObjectURL(await displayUri(uri));
  expect([shown?.type, await shown?.text()]).toEqual([shownAs, '<svg/>']);
});
