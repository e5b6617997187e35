import { OnPhone } from '@test/OnPhone';
import { router, Stack } from 'expo-router';
import { act, renderRouter } from 'expo-router/testing-library';
import { useEffect } from 'react';
import { RootStack } from '@/shell/navigator/RootStack';
import { TabsLayout } from '@/shell/navigator/TabsLayout';
import { asHref, openAppSection, pushPage } from './openRoutes';

jest.mock('@/work/builds/BuildTracker', () => ({ BuildTracker: () => null }));

const SECTIONS =
  'assistant room friends community apps mine projects project connectors skills bots computer settings';
const Empty = () => null;

let filesOpened = 0;
function Files() {
  useEffect(() => {
    filesOpened += 1;
  }, []);
  return null;
}

const RootLayout = () => (
  <OnPhone>
    <Stack />
  </OnPhone>
);

const PhoneStack = () => (
  <OnPhone>
    <RootStack />
  </OnPhone>
);

test("opening a section closes all other screens, also after a link, and keeps the section's state", () => {
  const { getPathname, getRouterState } = renderRouter(
    {
      _layout: { unstable_settings: { initialRouteName: 'index' }, default: RootLayout },
      index: Empty,
      'chat/[id]': Empty,
      '(tabs)/_layout': TabsLayout,
      ...Object.fromEntries(SECTIONS.split(' ').map((name) => [`(tabs)/${name}`, Empty])),
      '(tabs)/files': Files,
    },
    { initialUrl: '/chat/5' },
  );
  const screens = () => getRouterState()?.routes[0]?.state?.routes.map(({ name }) => name);
  expect(screens()).toEqual(['index', 'chat/[id]']);

  act(() => openAppSection('/(tabs)/apps'));
  expect([getPathname(), screens()]).toEqual(['/files', ['(tabs)']]);

  act(() => openAppSection('/(tabs)/assistant'));
  act(() => router.push('/chat/6'));
  act(() => router.push('/chat/7'));
  act(() => openAppSection({ pathname: '/(tabs)/files', params: { folder: 'a' } }));
  expect([getPathname(), screens()]).toEqual(['/files', ['(tabs)']]);
  expect(filesOpened).toBe(1);
});

test('a double tap opens a page once; a later tap, another page or a tap after going back counts', () => {
  const app = renderRouter({ _layout: PhoneStack, index: Empty, 'chat/[id]': Empty });
  const chat = (id: string) => ({ pathname: '/chat/[id]', params: { id } });
  const open = (id: string) => act(() => pushPage(chat(id)));
  const count = () => app.getRouterState()?.routes[0]?.state?.routes.length;
  const now = Date.now();
  const clock = jest.spyOn(Date, 'now').mockReturnValue(now);
  for (const id of ['1', '1', '2']) open(id);
  expect(count()).toBe(3);
  act(() => router.back());
  open('2');
  expect(count()).toBe(3);
  clock.mockReturnValue(now + 1000);
  open('2');
  expect(count()).toBe(4);
  clock.mockRestore();
});

test('a page opens although its title was cut in the middle of an emoji', () => {
  const { getPathname, getSearchParams } = renderRouter({ index: Empty, 'chat/[id]': Empty });
  act(() => router.push(asHref({ pathname: '/chat/[id]', params: { id: '6', title: 'Boats \ud83d' } })));
  expect([getPathname(), getSearchParams().title]).toEqual(['/chat/6', 'Boats \ufffd']);
});
