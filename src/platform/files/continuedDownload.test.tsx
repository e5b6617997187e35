/*
 * Breaks off a download, repeats it and checks where each request starts and that the file ends up
 * whole. The fake task takes its answers from `responses` and records its offsets in
 * `startOffsets`, while files live in the test file system.
 */
import { fileBytes, filesOnDisk, putFileBytes } from '@test/platform/files/fileSystem';
import { createDownloadResumable } from 'expo-file-system/legacy';
import { downloadFile } from './fileTransfer';

jest.mock('./fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));
jest.mock('expo-file-system/legacy', () => ({ createDownloadResumable: jest.fn() }));

/**
 * With `breaks`, the task fails after writing its text, like a connection that drops midway.
 */
type Response = { status: number; text: string; breaks?: boolean };
const responses: Response[] = [];
const startOffsets: unknown[] = [];

jest.mocked(createDownloadResumable).mockImplementation((_url, uri, _options, _callback, startOffset) => {
  const task: Partial<ReturnType<typeof createDownloadResumable>> = {
    async downloadAsync() {
      startOffsets.push(startOffset);
      const { status, text, breaks } = responses.shift() ?? { status: 500, text: '' };
      // With an offset, the text is added to the bytes already there; without one, it replaces
      // them.
      await putFileBytes(uri, Buffer.concat([startOffset ? fileBytes(uri) : Buffer.of(), Buffer.from(text)]));
      if (breaks) throw new Error('unexpected end of stream');
      return { status, headers: {}, mimeType: null, uri };
    },
    cancelAsync: async () => {},
  };
  return task as ReturnType<typeof createDownloadResumable>;
});

// '7' is the length of "twelve " in bytes. Status 206 delivers just the rest, but 200 delivers the
// whole text, which would leave "twelve twelve boats", so a further request without an offset is
// expected.
test.each([
  ['continues where it stopped', [{ status: 206, text: 'boats' }], ['7']],
  [
    "starts again if the server can't continue it",
    [
      { status: 200, text: 'twelve boats' },
      { status: 200, text: 'twelve boats' },
    ],
    ['7', undefined],
  ],
])('an interrupted download %s', async (_, answers, begun) => {
  const toUri = 'file:///data/app/cache/update/boats';
  const download = { url: 'https://example.com/boats', toUri, resumes: true };
  responses.push({ status: 200, text: 'twelve ', breaks: true }, ...answers);
  // The cases share this array, so offsets of the previous case must go.
  startOffsets.length = 0;
  await expect(downloadFile(download)).rejects.toThrow();
  await downloadFile(download);
  expect(startOffsets).toEqual([undefined, ...begun]);
  expect(filesOnDisk()).toEqual({ '/data/app/cache/update/boats': 'twelve boats' });
});
