/*
 * Checks how access to the photo library is asked for and how its items are read, with the media
 * library mocked. The mocks at the top describe a store build on a system of version 34, where any
 * question about permission fails. The last test loads the module anew as another build, whose
 * user has already allowed some photos.
 */
import { nameOf } from '../files/fileAddress';
import { askForLibrary, readLibraryAccess, readLibraryPage } from './photoLibrary';

const mockPhoto = { id: '1', mediaType: 'photo', duration: 0 };
/**
 * Throws whenever it is called, so the first tests pass only if the permission functions are left
 * alone.
 */
const mockRefuse = jest.fn(async () => {
  throw new Error('You have requested the PHOTO permission, but it is not declared in AndroidManifest.');
});
jest.mock('expo-media-library/legacy', () => ({
  getPermissionsAsync: mockRefuse,
  requestPermissionsAsync: mockRefuse,
  // The space, "%", "#" and "?" in this path all have to be encoded: a bare "#" or "?" would end
  // the path of the URI early.
  getAssetsAsync: async () => ({
    assets: [{ ...mockPhoto, filename: '50% #1?.jpg', uri: 'file:///storage/My photos/50% #1?.jpg' }],
    endCursor: '1',
    hasNextPage: false,
  }),
}));
jest.mock('../system/buildChannel', () => ({ IS_PLAY_BUILD: true }));
jest.mock('react-native', () => {
  const native = jest.requireActual('react-native');
  // `OFFERS_LIBRARY_ACCESS` is worked out once, when `photoLibrary` loads, so the version must be
  // in place by then. 34 is past its limit of 33.
  Object.defineProperty(native.Platform, 'Version', { value: 34 });
  return native;
});

test.each([
  ['reads', readLibraryAccess],
  ['asks for', askForLibrary],
])('a store build %s no access to photos, which Android would refuse', async (_, act) => {
  expect(await act(['photo'])).toEqual({ granted: false, canAsk: false });
});

test('the URI of a photo is encoded, whatever its name', async () => {
  const [photo] = (await readLibraryPage(['photo'], 1)).items;
  expect(nameOf(photo?.uri ?? '')).toBe('50% #1?.jpg');
});

test('who has allowed only some photos is not asked again', async () => {
  const ask = jest.fn();
  const limited = { granted: true, canAskAgain: true, accessPrivileges: 'limited' };
  // Without this, `require` would return the module already loaded, which still takes itself for a
  // store build.
  jest.resetModules();
  jest.doMock('../system/buildChannel', () => ({ IS_PLAY_BUILD: false }));
  jest.doMock('expo-media-library/legacy', () => ({
    getPermissionsAsync: async () => limited,
    requestPermissionsAsync: ask,
  }));
  const library: typeof import('./photoLibrary') = require('./photoLibrary');
  expect(await library.askForLibrary(['photo'])).toMatchObject({ granted: true });
  expect(ask).not.toHaveBeenCalled();
});
