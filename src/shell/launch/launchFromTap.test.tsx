import { OnPhone } from '@test/OnPhone';
import { offerFile } from '@test/platform/files/fileSystem';
import { tapNotification } from '@test/platform/system/notifications';
import { router, Stack } from 'expo-router';
import { act, renderRouter } from 'expo-router/testing-library';
import { session } from '@/api/session/session';
import { createStore } from '@/lib/store';
import { markOnboarded, ONBOARDED_KEY } from '@/navigation/onboardedFlag';
import { NotificationObserver } from '@/notifications/NotificationObserver';
import { secureStorage } from '@/platform/storage/secureStorage';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { saveResumeRoute } from '@/update/carry-over/resumeRoute';
import { changeGate } from '@/update/gate/gateState';
import { receiveIncoming } from '../incoming-files/arrivals';
import { Index } from './LaunchScreen';
import { ReopenPageInNewWindow } from './ReopenPageInNewWindow';

type Account = { user: { id: string } | null; initializing: boolean };
const mockAccount = createStore<Account>({ user: null, initializing: true });
jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => mockAccount.use() }));
jest.mock('@/platform/storage/secureStorage', () =>
  jest.requireActual('@test/platform/storage/secureStorage'),
);
let finishCopying = () => {};
let mockCopying: Promise<void>;
jest.mock('@/platform/files/fileSystem', () => {
  const files = jest.requireActual('@test/platform/files/fileSystem');
  const copyFile = (from: string, to: string) => mockCopying.then(() => files.copyFile(from, to));
  return { ...files, copyFile };
});

beforeEach(async () => {
  mockCopying = new Promise((resolve) => {
    finishCopying = resolve;
  });
  mockAccount.set({ user: null, initializing: true });
  await secureStorage.setItem(ONBOARDED_KEY, '1');
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
});

const Empty = () => null;
const RootLayout = () => (
  <OnPhone>
    <ToastProvider>
      <NotificationObserver />
      <ReopenPageInNewWindow />
      <Stack />
    </ToastProvider>
  </OnPhone>
);

test('a tapped notification that starts the app opens its page as the only one', async () => {
  tapNotification({ id: 'n1', actionId: 'tap', data: { route: '/rooms/7', ownerId: 'ana' } });
  const { getPathname, getRouterState } = renderRouter({
    _layout: RootLayout,
    index: Index,
    'rooms/[rid]': Empty,
    '(tabs)/assistant': Empty,
  });
  await act(async () => {});
  expect(getPathname()).toBe('/');

  await act(async () => mockAccount.set({ user: { id: 'ana' }, initializing: false }));
  expect(getPathname()).toBe('/rooms/7');
  expect(getRouterState()?.routes[0]?.state?.routes).toHaveLength(1);
});

test.each([
  ['a link has led on meanwhile', () => router.replace('/rooms/7'), '/rooms/7'],
  ['it takes so long that the app has begun', () => jest.advanceTimersByTime(8000), '/assistant'],
])('a shared file that starts the app opens in a new chat, even if %s', async (reason, happens, path) => {
  jest.useFakeTimers({ doNotFake: ['performance'] });
  offerFile(`content://mail/${reason}`, 'words');
  receiveIncoming(`content://mail/${reason}`, true);
  const app = renderRouter({
    _layout: RootLayout,
    index: Index,
    'rooms/[rid]': Empty,
    '(tabs)/assistant': Empty,
  });
  await act(async () => {
    mockAccount.set({ user: { id: 'ana' }, initializing: false });
  });
  expect(app.getPathname()).toBe('/');
  await act(async () => happens());
  expect(app.getPathname()).toBe(path);
  expect(app.getSearchParams()).not.toHaveProperty('sharedFilesKey');
  await act(async () => finishCopying());
  expect(app.getPathname()).toBe('/assistant');
  expect(app.getSearchParams()).toMatchObject({ sharedFilesKey: expect.any(String) });
  jest.useRealTimers();
});

test('after the first steps that an invitation led to, Back leads to a chat', async () => {
  await secureStorage.removeItem(ONBOARDED_KEY);
  const app = renderRouter({
    _layout: RootLayout,
    index: Index,
    invite: Empty,
    onboarding: Empty,
    '(tabs)/assistant': Empty,
  });
  await act(async () => router.push('/invite'));
  await act(async () => mockAccount.set({ user: { id: 'ana' }, initializing: false }));
  await act(markOnboarded);
  await act(async () => router.back());
  expect(app.getPathname()).toBe('/assistant');
});

test('the page that was open when Android ended the app comes back, even before an update', async () => {
  await saveResumeRoute('/search', { tab: 'files' });
  changeGate({ launchView: 'update', hasLaunched: false });
  mockAccount.set({ user: { id: 'ana' }, initializing: false });
  const app = renderRouter({ _layout: RootLayout, index: Index, search: Empty, '(tabs)/assistant': Empty });
  await act(async () => {});
  expect([app.getPathname(), app.getSearchParams()]).toEqual(['/search', { tab: 'files' }]);
});

test.each([
  ['at once begins with the page that was open', 1, '/search'],
  ['much later begins anew', 60, '/assistant'],
])('a new window of the running app %s', async (_, seconds, path) => {
  const routes = { _layout: RootLayout, index: Index, search: Empty, '(tabs)/assistant': Empty };
  mockAccount.set({ user: { id: 'ana' }, initializing: false });
  const before = renderRouter(routes);
  await act(async () => {});
  await act(async () => router.push('/search?q=tide'));
  const now = Date.now();
  before.unmount();

  const clock = jest.spyOn(Date, 'now').mockReturnValue(now + seconds * 1000);
  const next = renderRouter(routes);
  await act(async () => {});
  clock.mockRestore();
  expect(next.getPathname()).toBe(path);
});
