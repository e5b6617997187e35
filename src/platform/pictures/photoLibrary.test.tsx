import { nameOf } from '../files/fileAddress';
import { askForLibrary, readLibraryPage } from './photoLibrary';

const mockPhoto = { id: '1', mediaType: 'photo', duration: 0 };
const mockAsk = jest.fn();
const mockNoAccess = { granted: false, canAskAgain: false };
jest.mock('expo-media-library/legacy', () => ({
  getPermissionsAsync: async () => mockNoAccess,
  requestPermissionsAsync: mockAsk,
  getAssetsAsync: async () => ({
    assets: [{ ...mockPhoto, filename: '50% #1?.jpg', uri: 'file:///storage/My photos/50% #1?.jpg' }],
    endCursor: '1',
    hasNextPage: false,
  }),
}));
jest.mock('../system/buildChannel', () => ({ IS_PLAY_BUILD: true }));
jest.mock('react-native', () => {
  const native = jest.requireActual('react-native');
  Object.defineProperty(native.Platform, 'Version', { value: 34 });
  return native;
});

test('a build for stores asks for no access to photos', async () => {
  expect(await askForLibrary(['photo'])).toEqual({ granted: false, canAsk: false });
  expect(mockAsk).not.toHaveBeenCalled();
});

test('a photo can be read under its address, whatever it is called', async () => {
  const [photo] = (await readLibraryPage(['photo'], 1)).items;
  expect(nameOf(photo?.uri ?? '')).toBe('50% #1?.jpg');
});
