import { OnPhone } from '@test/OnPhone';
import { offerFile } from '@test/platform/files/fileSystem';
import { router, Stack } from 'expo-router';
import { act, renderRouter } from 'expo-router/testing-library';
import { session } from '@/api/session/session';
import * as fileSystem from '@/platform/files/fileSystem';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { gate } from '@/update/gate/gateState';
import { receiveIncoming } from './arrivals';
import { IncomingFilesObserver } from './IncomingFilesObserver';

jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => ({ user: { id: 'ana' }, initializing: false }) }));
jest.mock('@/platform/storage/secureStorage', () =>
  jest.requireActual('@test/platform/storage/secureStorage'),
);
jest.mock('@/platform/files/fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));

const Empty = () => null;
const RootLayout = () => (
  <OnPhone>
    <ToastProvider>
      <IncomingFilesObserver />
      <Stack />
    </ToastProvider>
  </OnPhone>
);

test('a file opens in a new chat, also when the user went on while it was copied', async () => {
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
  const app = renderRouter(
    { _layout: RootLayout, index: Empty, files: Empty, search: Empty, '(tabs)/assistant': Empty },
    { initialUrl: '/' },
  );
  offerFile('content://mail/5', 'words');
  receiveIncoming('content://mail/5', false);
  await act(async () => {});
  expect(app.getPathname()).toBe('/');

  act(() => router.push('/files'));
  act(() => router.push('/search'));
  await act(async () => {});
  expect(app.getPathname()).toBe('/assistant');
  expect(app.getSearchParams()).toMatchObject({ id: 'new', sharedFilesKey: expect.any(String) });
});

test('who waits for a file reads so, and presses nothing on the page that comes up with it', async () => {
  jest.useFakeTimers();
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
  const app = renderRouter(
    { _layout: RootLayout, files: Empty, '(tabs)/assistant': Empty },
    { initialUrl: '/files' },
  );
  let arrive = () => {};
  const copy = jest.spyOn(fileSystem, 'copyFile').mockReturnValue(
    new Promise((resolve) => {
      arrive = resolve;
    }),
  );
  const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  receiveIncoming('content://cloud/5', false);
  await pass(5500);
  expect(app.getByText('Processing files...')).toBeTruthy();
  arrive();
  await pass(100);
  expect(app.getPathname()).toBe('/assistant');
  expect(Date.now() - gate.get().arrivedAt).toBeLessThan(200);
  copy.mockRestore();
  jest.useRealTimers();
});

test('a file that can not be read is told by its name, whatever that is', async () => {
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
  const app = renderRouter({ _layout: RootLayout, index: Empty, files: Empty }, { initialUrl: '/files' });
  await act(async () => receiveIncoming('content://mail/Network%20404.pdf', false));
  expect(app.getByText(/Network 404\.pdf/)).toBeTruthy();
});
