import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';

const service = liveService();

test.each([
  ['found at once', 'seeds.txt', []],
  ['found by the next attempt', 'beds.txt', [{ path: '/knowledge-base/all-files', status: 500 }]],
])('an upload whose response was lost stores the file only once: %s', async (_, name, faults) => {
  const { api, queryClient, leave } = await startClient(service.origins().international, undefined, {
    follows: false,
  });
  const { uploadLibraryFile }: typeof import('./uploadLibraryFile') = require('./uploadLibraryFile');
  const { workspaceFilesQuery }: typeof import('./libraryFiles') = require('./libraryFiles');
  await queryClient.fetchQuery(workspaceFilesQuery);
  const {
    documentFolder,
    writeText,
  }: typeof import('@/platform/files/fileSystem') = require('@/platform/files/fileSystem');
  const uri = documentFolder + name;
  await writeText(uri, 'Tomatoes');
  const file = { uri, name, mime: 'text/plain', size: 8, isImage: false };

  await service.fail({ path: '/knowledge-base/upload', method: 'POST', drop: 1 }, ...faults);
  const stored = await uploadLibraryFile(queryClient, file).catch(() => uploadLibraryFile(queryClient, file));
  const named = (await api.kbAllFiles()).filter((one) => one.name === name);
  expect(named.map(({ file_id }) => file_id)).toEqual([stored[0]?.file_id]);
  leave();
});
