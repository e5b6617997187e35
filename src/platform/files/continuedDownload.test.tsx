import { fileBytes, filesOnDisk, putFileBytes } from '@test/platform/files/fileSystem';
import { createDownloadResumable } from 'expo-file-system/legacy';
import { downloadFile } from './fileTransfer';

jest.mock('./fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));
jest.mock('expo-file-system/legacy', () => ({ createDownloadResumable: jest.fn() }));

type Sent = { status: number; text: string; breaks?: boolean };
const sent: Sent[] = [];
const begunAt: unknown[] = [];

jest.mocked(createDownloadResumable).mockImplementation((_url, uri, _options, _callback, begun) => {
  const task: Partial<ReturnType<typeof createDownloadResumable>> = {
    async downloadAsync() {
      begunAt.push(begun);
      const { status, text, breaks } = sent.shift() ?? { status: 500, text: '' };
      await putFileBytes(uri, Buffer.concat([begun ? fileBytes(uri) : Buffer.of(), Buffer.from(text)]));
      if (breaks) throw new Error('unexpected end of stream');
      return { status, headers: {}, mimeType: null, uri };
    },
    cancelAsync: async () => {},
  };
  return task as ReturnType<typeof createDownloadResumable>;
});

test.each([
  ['goes on where it ended', [{ status: 206, text: 'boats' }], ['7']],
  [
    'starts over where the server can’t go on',
    [
      { status: 200, text: 'twelve boats' },
      { status: 200, text: 'twelve boats' },
    ],
    ['7', undefined],
  ],
])('a download that broke off %s', async (_, answers, begun) => {
  const toUri = 'file:///data/app/cache/update/boats';
  const download = { url: 'https://example.com/boats', toUri, resumes: true };
  sent.push({ status: 200, text: 'twelve ', breaks: true }, ...answers);
  begunAt.length = 0;
  await expect(downloadFile(download)).rejects.toThrow();
  await downloadFile(download);
  expect(begunAt).toEqual([undefined, ...begun]);
  expect(filesOnDisk()).toEqual({ '/data/app/cache/update/boats': 'twelve boats' });
});
