/*
 * Checks by the time in their names which copies of shared files survive the cleanup.
 */
import { cacheFolder, listFolder, writeText } from '@/platform/files/fileSystem';
import { pruneShareCache, sharedDownloadPath } from './sharedDownloads';

test('copies of shared files are deleted after a day, also those without a valid date', async () => {
  const folder = `${cacheFolder}shared-view/`;
  // Names begin with the time in base 36, as `sharedDownloadPath` writes it.
  const daysAgo = (days: number) => (Date.now() - days * 86_400_000).toString(36);
  await writeText(sharedDownloadPath('new.pdf'), '');
  // A name without a readable time never counts as recent, so it is deleted too.
  for (const name of [`${daysAgo(0.9)}-ab-kept.pdf`, `${daysAgo(1.1)}-ab-old.pdf`, '?-undated'])
    await writeText(folder + encodeURIComponent(name), '');
  await pruneShareCache();
  const left = await listFolder(folder);
  expect(left.map((name) => name.split('-').at(-1)).sort()).toEqual(['kept.pdf', 'new.pdf']);
});
