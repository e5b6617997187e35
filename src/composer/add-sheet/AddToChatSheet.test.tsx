import { OnPhone } from '@test/OnPhone';
import { photoLibrary } from '@test/platform/pictures/photoLibrary';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AddToChatSheet } from './AddToChatSheet';
import { refreshStrip } from './libraryStrip';

jest.mock('@/platform/pictures/photoLibrary', () =>
  jest.requireActual('@test/platform/pictures/photoLibrary'),
);

const steps: string[] = [];
const note = (step: string) => () => void steps.push(step);

const sheet = (rest = {}) => (
  <AddToChatSheet
    visible
    onClose={note('close')}
    selectedIds={[]}
    selectedCount={0}
    onAdd={({ mediaLibraryId }) => steps.push(`add ${mediaLibraryId}`)}
    onRemove={(id) => steps.push(`remove ${id}`)}
    onLimit={note('limit')}
    onError={note('error')}
    onCamera={note('camera')}
    onAllPhotos={note('photos')}
    onFiles={note('files')}
    {...rest}
  />
);
const show = (rest = {}) => render(sheet(rest), { wrapper: OnPhone });
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const isOpen = () => screen.queryByText('Add to chat') !== null;

beforeEach(() => {
  steps.length = 0;
  Object.assign(photoLibrary, {
    access: { granted: true, canAsk: true },
    agrees: true,
    fails: false,
    items: Array.from({ length: 130 }, (_, index) => ({
      id: String(index),
      kind: 'photo',
      name: `photo ${index}`,
      uri: `content://${index}`,
      durationSec: 0,
    })),
  });
});

test.each([
  ['picks something', async () => true, ['close']],
  ['cancels', async () => false, []],
  ['meets a failure', async () => Promise.reject(new Error()), ['error', 'close']],
])('the sheet is hidden while the camera is open; then the user %s', async (_, onCamera, expected) => {
  show({ onCamera });
  press('Camera');
  expect(isOpen()).toBe(false);
  await act(async () => {});
  expect(steps).toEqual(expected);
  expect(isOpen()).toBe(true);
});

test('a sheet that was closed while the camera was open ignores its result', async () => {
  let fail = () => {};
  const onCamera = () => new Promise((_, reject) => (fail = () => reject(new Error())));
  const { rerender } = show({ onCamera });
  press('Camera');
  rerender(sheet({ visible: false }));
  rerender(sheet());
  await act(async () => fail());
  expect(steps).toEqual([]);
  expect(isOpen()).toBe(true);
});

test('a tap on a recent photo selects it, another tap removes it, and the maximum is respected', async () => {
  const { rerender } = show();
  await act(async () => {});
  press('photo 1');
  press('photo 2');
  await act(async () => {});
  rerender(sheet({ selectedIds: ['1'], selectedCount: 8 }));
  press('photo 1');
  press('photo 2');
  expect(steps).toEqual(['add 1', 'remove 1', 'limit']);
});

test('the strip loads older photos at its end, and starts again after a failure', async () => {
  show();
  await act(async () => {});
  const list = () => screen.getByTestId('recent photos');
  const count = () => list().props.data.length;
  const scrollOn = () => act(async () => list().props.onEndReached());
  expect(count()).toBe(60);
  await scrollOn();
  expect(count()).toBe(120);
  photoLibrary.fails = true;
  await scrollOn();
  await scrollOn();
  expect(count()).toBe(120);
  photoLibrary.fails = false;
  await act(() => refreshStrip('all'));
  expect(count()).toBe(60);
});

test('without access to the photos, the strip offers to ask for it', async () => {
  photoLibrary.access = { granted: false, canAsk: true };
  photoLibrary.agrees = false;
  show();
  await act(async () => {});
  press('Show recent photos');
  await act(async () => {});
  expect(screen.getByRole('button', { name: 'Photo access' })).toBeTruthy();
});
