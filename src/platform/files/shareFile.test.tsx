import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { AppState } from 'react-native';
import { writeText } from './fileSystem';
import { shareFileAs } from './shareFile';

jest.mock('./fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));
jest.mock('expo-sharing', () => ({ isAvailableAsync: jest.fn(), shareAsync: jest.fn() }));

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
