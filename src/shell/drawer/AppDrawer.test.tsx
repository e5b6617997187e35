/*
 * Renders the sliding drawer inside a small test router and checks row menus, row marks, the back
 * button and which navigations close it. The query cache is filled once and shared by the tests,
 * while the router is rendered anew and the drawer opened before each one. Unsent messages reach
 * the rows through the outbox of the mocked user.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { outboxRow } from '@test/outboxRow';
import { pressBackButton } from '@test/platform/screen/backButton';
import { act, fireEvent, screen, within } from '@testing-library/react-native';
import { router, Slot } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { View } from 'react-native';
import { type OutboxRow, openOutbox } from '@/cache/outbox/outboxStore';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { isDrawerOpen, openDrawer } from '@/navigation/drawer/drawerState';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { AppDrawer } from './AppDrawer';

jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => ({ user: { id: 'ana', name: 'Ana' } }) }));
jest.mock('@/platform/screen/backButton', () => jest.requireActual('@test/platform/screen/backButton'));
// Gives code that measures a view a fixed frame at once: x 0, y 100, width 300, height 40.
jest.spyOn(View.prototype, 'measureInWindow').mockImplementation((tell) => tell(0, 100, 300, 40));

/**
 * Boats and Ben share id 7 and differ only in kind, so code that told threads apart by id alone
 * would mix them up.
 */
const threads: ThreadItem[] = [
  { id: 1, kind: 'ai' },
  { id: 7, kind: 'chat', title: 'Boats' },
  { id: 7, kind: 'room', title: 'Ben', pinned: true },
  { id: 9, kind: 'bot', title: 'Ledger' },
  { id: 10, kind: 'chat', title: 'Alps', share_role: 'viewer' },
  { id: 11, kind: 'chat', title: 'Support', official: true },
  { id: 12, kind: 'room', title: 'News', official: true },
  { id: 13, kind: 'chat', title: '' },
];

/**
 * Data that never turns stale isn't fetched again when the drawer mounts, so the entries set below
 * stay as they are.
 */
const client = new QueryClient({ defaultOptions: { queries: { staleTime: Number.POSITIVE_INFINITY } } });
client.setQueryData(['threads'], { threads });
client.setQueryData(['projects'], { projects: [] });
// The second part of the key must equal the id of the mocked user.
client.setQueryData(['balance', 'ana'], {});
client.setQueryData(['main-conversation'], { id: '1' });

const Layout = () => (
  <OnPhone>
    <QueryClientProvider client={client}>
      <ToastProvider>
        <Slot />
        <AppDrawer />
      </ToastProvider>
    </QueryClientProvider>
  </OnPhone>
);

beforeEach(async () => {
  renderRouter({ _layout: Layout, index: () => null, login: () => null, 'chat/[id]': () => null });
  await act(async () => {
    openDrawer();
    // One second outlasts the 400 ms after which the list starts to render rows outside its view.
    await jest.advanceTimersByTimeAsync(1000);
  });
});

const longPress = (title: string) =>
  act(async () => {
    fireEvent(screen.getByRole('button', { name: title }), 'longPress', { nativeEvent: {} });
  });

test.each([
  ['AI assistant', 'Rename, Add to project'],
  ['Boats', 'Rename, Pin, Add to project, Select, Delete'],
  ['Ben', 'Unpin, Select, Delete'],
  ['Ledger', 'Rename, Pin, Delete'],
  ['Alps', 'Pin, Leave chat'],
  ['Support', ''],
])('the menu of %s offers: %s', async (title, items) => {
  await longPress(title);
  // The pattern is anchored, so only whole labels count. Joining them also checks their order, and
  // a thread without a menu gives '', as for Support.
  const offered = screen.queryAllByText(/^(Rename|Pin|Unpin|Add to project|Select|Delete|Leave chat)$/);
  expect(offered.map(({ children }) => children.join('')).join(', ')).toBe(items);
});

test.each([
  ['Ben', 1],
  ['News', 0],
  ['AI assistant', 0],
])('the row of %s is marked as a friend: %d', (title, times) => {
  const row = within(screen.getByRole('button', { name: title }));
  expect(row.queryAllByText('Friend')).toHaveLength(times);
});

test('a chat with an unsent message is marked until the message is being sent', async () => {
  const outbox = openOutbox('ana', '7');
  // Builds an updater that replaces the whole outbox with one message. Both calls use q1, so the
  // second changes the status of the same message.
  const row = (status: OutboxRow['status']) => () => [{ ...outboxRow('q1'), status }];
  await act(() => outbox.update(row('queued')));
  // Looking for the title inside each marked row makes the test fail if a thread other than Boats
  // carries the mark.
  const markedRows = () =>
    screen.queryAllByRole('button', { name: /Not sent/ }).map((one) => within(one).getByText(/^Boats$/));
  expect(markedRows()).toHaveLength(1);
  await act(() => outbox.update(row('sending')));
  expect(markedRows()).toHaveLength(0);
});

test('a chat without a title is listed by the question that waits in it', async () => {
  // The message contains a line break, which the row's label has to show as a space.
  await act(() => openOutbox('ana', '13').update(() => [outboxRow('q2', { text: 'Where to\nsail?' })]));
  screen.getByRole('button', { name: /Where to sail\?/ });
});

test('the back button first ends the selection, then closes the drawer', async () => {
  // `void` keeps the callback from returning a value, so `act` stays synchronous and needs no
  // await.
  const back = () => act(() => void pressBackButton());
  await longPress('Boats');
  fireEvent.press(screen.getByText('Select'));
  screen.getByText('1 selected');
  back();
  expect([screen.queryByText('1 selected'), isDrawerOpen()]).toEqual([null, true]);
  back();
  expect(isDrawerOpen()).toBe(false);
});

test.each([
  ['covers no page that opens by itself', '/chat/7', () => router.push('/login'), false],
  ['nor another chat', '/chat/7', () => router.navigate('/chat/9'), false],
  [
    'nor a chat that follows a new one',
    '/chat/new?temp=1&draftKey=a',
    () => router.navigate('/chat/9'),
    false,
  ],
  [
    'stays when a new chat gets its id',
    '/chat/new?temp=1&draftKey=a',
    () => router.setParams({ id: '9' }),
    true,
  ],
  ['stays when the main chat becomes known', '/chat/new', () => router.setParams({ id: '1' }), true],
])('the open drawer %s', async (_, from, navigate, stays) => {
  // The drawer is opened only after the starting page is reached, so that just the second
  // navigation can close it. `setParams` keeps the route and changes its id, for example from new
  // to 9, and the drawer must then stay open.
  await act(async () => router.navigate(from));
  act(openDrawer);
  await act(async () => navigate());
  expect(isDrawerOpen()).toBe(stays);
});
