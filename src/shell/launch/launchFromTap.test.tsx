import { OnPhone } from '@test/OnPhone';
import { tapNotification } from '@test/platform/system/notifications';
import { Stack } from 'expo-router';
import { act, renderRouter } from 'expo-router/testing-library';
import { session } from '@/api/session/session';
import { createStore } from '@/lib/store';
import { ONBOARDED_KEY } from '@/navigation/onboardedFlag';
import { secureStorage } from '@/platform/storage/secureStorage';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { NotificationObserver } from '../notifications/NotificationObserver';
import { Index } from './LaunchScreen';

type Account = { user: { id: string } | null; initializing: boolean };
const mockAccount = createStore<Account>({ user: null, initializing: true });
jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => mockAccount.use() }));
jest.mock('@/platform/storage/secureStorage', () =>
  jest.requireActual('@test/platform/storage/secureStorage'),
);

const Empty = () => null;
const RootLayout = () => (
  <OnPhone>
    <ToastProvider>
      <NotificationObserver />
      <Stack />
    </ToastProvider>
  </OnPhone>
);

test('a tap that starts the app opens its page once, with nothing below', async () => {
  await secureStorage.setItem(ONBOARDED_KEY, '1');
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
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
