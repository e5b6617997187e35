/*
 * Runs a capture against a file system for tests and a mocked capture library that answers with a
 * file written beforehand. The words in that file stand for the picture, so reading them back at
 * the new place proves the move.
 */
import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';
import { fileInfo, readText, writeText } from '../files/fileSystem';
import { forgetSharedFiles } from '../files/sharedCopies';
import { captureView } from './viewCapture';

jest.mock('../files/fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));
jest.mock('react-native-view-shot', () => ({ captureRef: jest.fn() }));

test("a captured picture is moved into the app's own storage, and deleted at sign-out", async () => {
  const capturedUri = 'file:///storage/emulated/0/Android/data/app/cache/snapshot.png';
  await writeText(capturedUri, 'words of a chat');
  jest.mocked(captureRef).mockResolvedValue(capturedUri);
  const picture = await captureView({} as View);
  expect(await readText(picture)).toBe('words of a chat');
  expect(await fileInfo(capturedUri)).toEqual({ exists: false });
  // Finds the copy only because captureView puts it under the folder of shared copies.
  await forgetSharedFiles();
  expect(await fileInfo(picture)).toEqual({ exists: false });
});
