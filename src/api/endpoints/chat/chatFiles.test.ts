/*
 * Checks how uploads become message blocks, how progress is counted, which origin a large file
 * goes to, and which account an upload belongs to. The uploader and the image cache are mocks,
 * while the session is real, so a test can switch accounts in the middle of an upload.
 */
import { session } from '@/api/session/session';
import { uploadLocalFile } from '@/api/uploads/uploadLocalFile';
import { cacheChatImage } from '@/cache/media/chatImages';
import { libraryCalls } from '../work/library';
import { type ChatUpload, chatFileCalls } from './chatFiles';

jest.mock('@/api/uploads/uploadLocalFile');
jest.mock('@/cache/media/chatImages');

const upload = jest.mocked(uploadLocalFile);
const photo = (name: string) => ({
  uri: `file:///${name}`,
  name,
  mime: 'image/jpeg',
  size: 5,
  isImage: true,
});

test('each stored file belongs to the upload that it came from', async () => {
  // The answers are used up in the order of the files: nothing for a.jpg, one file for b.jpg, two
  // for c.zip.
  upload
    .mockResolvedValueOnce({ files: [] })
    .mockResolvedValueOnce({ files: [{ path: '/b 2.jpg' }] })
    .mockResolvedValueOnce({
      files: [
        { path: '/c/1.txt', filename: '1.txt' },
        { path: '/c/2.txt', size: 3 },
      ],
    });

  const files = [photo('a.jpg'), photo('b.jpg'), { uri: 'file:///c.zip', name: 'c.zip', mime: '' }];
  const blocks = await chatFileCalls.uploadSandboxFiles('c', files);

  // Only b.jpg takes its size from the chosen file. The archive gave two files, so a missing size
  // becomes 0 and a missing name "file".
  expect(blocks.map(({ name, file_path, size }) => [name, file_path, size])).toEqual([
    ['b.jpg', '/b 2.jpg', 5],
    ['1.txt', '/c/1.txt', 0],
    ['file', '/c/2.txt', 3],
  ]);
  expect(jest.mocked(cacheChatImage).mock.calls).toEqual([[blocks[0]?.href, 'file:///b.jpg']]);
});

test('the percentage counts all files, and a large file is sent to the mainland origin', async () => {
  upload.mockImplementation(async (_path, _file, { onPercent }) => {
    onPercent?.(0);
    onPercent?.(100);
    return { files: [] };
  });
  const percents: number[] = [];
  const large = { ...photo('large.mov'), size: 100 * 1024 * 1024 };
  await chatFileCalls.uploadSandboxFiles('c', [photo('a.jpg'), large], (percent) => percents.push(percent));

  // Each of the two files covers half: 0 and 50 for the first, 50 and 100 for the second.
  expect(percents).toEqual([0, 50, 50, 100]);
  // The mock is shared by the tests, so only the last two calls are looked at.
  expect(upload.mock.calls.slice(-2).map(([path]) => path)).toEqual([
    '/sandbox/c/files/upload',
    'http://localhost:4811/app-api/sandbox/c/files/upload',
  ]);
});

test.each([
  ['a chat', (files: ChatUpload[]) => chatFileCalls.uploadSandboxFiles('c', files)],
  ['the library', (files: ChatUpload[]) => libraryCalls.uploadKbFiles(files)],
])('files for %s are uploaded for the account that chose them, even if another signs in', async (_, send) => {
  await session.setAuth({ id: 'me' }, 'access', 'refresh');
  // The account changes during the first upload; the second must still carry the old owner.
  upload.mockClear().mockImplementation(async () => {
    await session.setAuth({ id: 'other' }, 'access', 'refresh');
    return { files: [] };
  });
  await send([photo('a.jpg'), photo('b.jpg')]);
  expect(upload.mock.calls.map(([, , { ownerId }]) => ownerId)).toEqual(['me', 'me']);
});
