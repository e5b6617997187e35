import { nameOf } from '../files/fileAddress';
import { readLibraryPage } from './photoLibrary';

const mockPhoto = { id: '1', mediaType: 'photo', duration: 0 };
jest.mock('expo-media-library/legacy', () => ({
  getAssetsAsync: async () => ({
    assets: [{ ...mockPhoto, filename: '50% #1?.jpg', uri: 'file:///storage/My photos/50% #1?.jpg' }],
    endCursor: '1',
    hasNextPage: false,
  }),
}));

test('a photo can be read under its address, whatever it is called', async () => {
  const [photo] = (await readLibraryPage(['photo'], 1)).items;
  expect(nameOf(photo?.uri ?? '')).toBe('50% #1?.jpg');
});
