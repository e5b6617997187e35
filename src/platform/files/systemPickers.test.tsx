import { offerFile } from '@test/platform/files/fileSystem';
import { getDocumentAsync } from 'expo-document-picker';
import { readText } from './fileSystem';
import { pickAnyFiles } from './systemPickers';

jest.mock('./fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));
jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

test('picked files are copied under their names, except those that are too large or can’t be read', async () => {
  const asset = (uri: string, name: string, size?: number) => ({ uri, name, size, lastModified: 0 });
  offerFile('content://mail/1', 'words');
  jest.mocked(getDocumentAsync).mockResolvedValue({
    canceled: false,
    assets: [
      asset('content://mail/1', 'a/b #1.txt'),
      asset('content://drive/2', 'film.mp4', 9_000_000_000),
      asset('content://drive/3', 'only in the cloud.txt', 20),
    ],
  });
  const [letter, film, cloud] = await pickAnyFiles(1_000_000);
  expect(letter).toMatchObject({ uri: expect.stringMatching(/\/a_b%20%231\.txt$/), size: 5 });
  expect(await readText(letter?.uri ?? '')).toBe('words');
  expect(film).toMatchObject({ uri: 'content://drive/2', size: 9_000_000_000 });
  expect(cloud).toEqual({ uri: null, name: 'only in the cloud.txt' });
});
