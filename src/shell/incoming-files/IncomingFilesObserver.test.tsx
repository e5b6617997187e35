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

test('a shared file opens in a new chat, even if the user opened another page meanwhile', async () => {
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

test('while a file is copied, a notice shows; updates then wait after the new page has opened', async () => {
  jest.useFakeTimers();
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
  const app = renderRouter(
    { _layout: RootLayout, files: Empty, '(tabs)/assistant': Empty },
    { initialUrl: '/files' },
  );
  let finishCopying = () => {};
  const copy = jest.spyOn(fileSystem, 'copyFile').mockReturnValue(
    new Promise((resolve) => {
      finishCopying = resolve;
    }),
  );
  const advance = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  receiveIncoming('content://cloud/5', false);
  await advance(5500);
  expect(app.getByText('Processing files...')).toBeTruthy();
  finishCopying();
  await advance(100);
  expect(app.getPathname()).toBe('/assistant');
  expect(Date.now() - gate.get().arrivedAt).toBeLessThan(200);
  copy.mockRestore();
  jest.useRealTimers();
});

test('the error about an unreadable file contains its name unchanged', async () => {
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
  const app = renderRouter({ _layout: RootLayout, index: Empty, files: Empty }, { initialUrl: '/files' });
  await act(async () => receiveIncoming('content://mail/Network%20404.pdf', false));
  expect(app.getByText(/Network 404\.pdf/)).toBeTruthy();
});
