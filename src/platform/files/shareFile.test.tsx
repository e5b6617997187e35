import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { AppState, Platform } from 'react-native';
import ReactNativeBlobUtil from 'react-native-blob-util';
import { writeText } from './fileSystem';
import { saveFileAs, shareFileAs } from './shareFile';

jest.mock('./fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));
jest.mock('expo-sharing', () => ({ isAvailableAsync: jest.fn(), shareAsync: jest.fn() }));
jest.mock('expo-file-system', () => ({
  File: class {
    constructor(uri: string) {
      Object.assign(this, { type: uri === 'file:///a.py' ? 'text/x-python' : null });
    }
  },
}));

test('the share sheet opens only when the app is in front again', async () => {
  jest.mocked(isAvailableAsync).mockResolvedValue(true);
  const report = 'file:///data/app/cache/report.pdf';
  await writeText(report, 'a long one');
  let returnToApp = (_: 'active') => {};
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    returnToApp = listener;
    return { remove() {} };
  });
  AppState.currentState = 'background';
  const shared = shareFileAs(report, 'report.pdf');
  await new Promise(setImmediate);
  expect(shareAsync).not.toHaveBeenCalled();
  returnToApp('active');
  await shared;
  expect(shareAsync).toHaveBeenCalledWith(report, {});
});

test('a file is saved to Downloads, or shared where Android keeps that from apps', async () => {
  jest.mocked(isAvailableAsync).mockResolvedValue(true);
  AppState.currentState = 'active';
  const report = 'file:///data/app/cache/tides%20today.py';
  await writeText(report, 'print(2)');
  const version = jest.spyOn(Platform, 'Version', 'get').mockReturnValue(29);
  expect(await saveFileAs(report, 'tides: today.py')).toBe(true);
  const copied = jest.mocked(ReactNativeBlobUtil.MediaCollection.copyToMediaStore).mock.lastCall;
  const entry = { name: 'tides_ today.py', mimeType: 'text/x-python' };
  expect(copied).toMatchObject([entry, 'Download', '/data/app/cache/tides today.py']);

  version.mockReturnValue(28);
  jest.mocked(shareAsync).mockClear();
  expect(await saveFileAs(report, 'tides today.py')).toBe(false);
  expect(shareAsync).toHaveBeenCalledTimes(1);
});
