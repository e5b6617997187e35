import { receiveFiles } from './receiveFiles';

jest.mock('@/platform/files/browserPicks', () => ({
  copyBrowserFiles: async ([file]: File[]) => {
    if (file?.name === 'folder') throw new Error('This is a folder');
    return [{ uri: `file:///${file?.name}`, name: file?.name, mimeType: 'text/plain', size: 4 }];
  },
}));

const browserFile = (name: string) => new File(['text'], name, { type: 'text/plain' });

test('a composer that does not wait for the copies gets the files, too', async () => {
  const names = await new Promise((resolve) =>
    receiveFiles([browserFile('a.txt')], { onFiles: (files) => resolve(files.map(({ name }) => name)) }),
  );
  expect(names).toEqual(['a.txt']);
});

test('readable files arrive although others cannot be read', async () => {
  const onFiles = jest.fn();
  const onFilesLost = jest.fn();
  await new Promise<void>((resolve) =>
    receiveFiles([browserFile('folder'), browserFile('a.txt')], {
      onFiles,
      onFilesLost,
      onFilesComing: (arrival) => void arrival.then(resolve),
    }),
  );
  expect(onFiles).toHaveBeenCalledWith([expect.objectContaining({ name: 'a.txt' })]);
  expect(onFilesLost).toHaveBeenCalledTimes(1);
});
