/*
 * Mounts the real observer in a small route tree and sends it simulated taps, then checks which
 * page is open. The mocked account and the session are both "ana", because the observer ignores
 * taps when the two differ. Handled taps are remembered in the observer's module and so outlast a
 * single test, which makes the ids of the taps matter.
 */
import { OnPhone } from '@test/OnPhone';
import { tapNotification } from '@test/platform/system/notifications';
import { type Href, router, Stack } from 'expo-router';
import { Tabs } from 'expo-router/js-tabs';
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { useEffect } from 'react';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { setTabsPosition } from '@/navigation/openRoutes';
import type { NotificationData } from '@/platform/system/notificationTypes';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { NotificationObserver } from './NotificationObserver';

jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => ({ user: { id: 'ana' }, initializing: false }) }));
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
const TabsArea = () => {
  useEffect(() => {
    setTabsPosition('behind');
    return () => setTabsPosition('none');
  }, []);
  return <Tabs />;
};
const routes = {
  _layout: RootLayout,
  index: Empty,
  'chat/[id]': Empty,
  'today-tasks': Empty,
  'app-run': Empty,
  '(tabs)/_layout': TabsArea,
  '(tabs)/assistant': Empty,
  '(tabs)/mine': Empty,
};

/**
 * By default the id is made from the data, so two taps with equal data count as the same tap. A
 * test that needs them apart, or that repeats a tap on purpose, passes its own id.
 */
const tap = (data: NotificationData, id = JSON.stringify(data)) =>
  act(async () => tapNotification({ id, actionId: 'default', data }));

beforeEach(async () => {
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
  jest.spyOn(api, 'getMyApp').mockResolvedValue({ id: '3', app_url: 'https://apps.example/3' });
});

// In the last case the owner is "ben" while "ana" is signed in, so the path stays at the start
// page.
test.each([
  ['a reply', { type: 'ai_reply', conversationId: '5', route: '/chat/5' }, '/chat/5'],
  ['a finished app', { type: 'app_build', appId: '3' }, '/app-run'],
  ['a reminder', { type: 'task_reminder', route: '/(tabs)/mine?tab=chat' }, '/mine'],
  ['the day', { route: '/today' }, '/today-tasks'],
  ["another account's chat", { route: '/chat/5', ownerId: 'ben' }, '/'],
])('while the app runs, a tap on %s opens its page', async (_, data, path) => {
  const { getPathname } = renderRouter(routes);
  await tap(data);
  expect(getPathname()).toBe(path);
});

test.each([
  ['on a page of its own', '/chat/5'],
  ['in the main area', '/(tabs)/assistant?id=5'],
])('a tap on a reply returns to its chat if that is already open: %s', async (_, place) => {
  const { getPathname, getRouterState } = renderRouter(routes);
  // The keys identify the screens themselves. Equal lists before and after therefore show that the
  // old screen was returned to, and that no second one with the same path was opened.
  const screens = () => getRouterState()?.routes[0]?.state?.routes.map(({ key }) => key);
  act(() => router.push(place as Href));
  const [path, open] = [getPathname(), screens()];
  act(() => router.push('/today-tasks'));
  act(() => router.push('/chat/6'));
  // The place serves as the id, because both cases, like the first case of the test above, send
  // the same data and would otherwise count as already handled.
  await tap({ type: 'ai_reply', conversationId: '5', route: '/chat/5' }, place);
  expect([getPathname(), screens()]).toEqual([path, open]);
});

test("if a page can't be opened, an error shows, and another tap tries again", async () => {
  const { getPathname } = renderRouter(routes);
  const built = { type: 'app_build', appId: '4' };
  jest
    .mocked(api.getMyApp)
    .mockRejectedValueOnce(new ApiError(503, 'Busy'))
    .mockResolvedValueOnce({ id: '4', app_url: 'https://apps.example/4' });
  // Status 503 isn't a final refusal, so the failed tap isn't marked as handled and the same id
  // works again below.
  await tap(built, 'again');
  screen.getByText('Failed to load');
  expect(getPathname()).toBe('/');

  await tap(built, 'again');
  expect(getPathname()).toBe('/app-run');
});
