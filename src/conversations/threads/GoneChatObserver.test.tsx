/*
 * Renders the observer over a mocked route and reports refused reads to it. A refusal of the shown
 * chat has to open a new chat once, drop the cached messages and show a notice that depends on
 * whether the user was a guest. The cases share the route object, so a test must leave it as it
 * found it.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { act, render, screen } from '@testing-library/react-native';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { GoneChatObserver } from './GoneChatObserver';
import { noteChatReadFailure, noteGuestChat } from './goneChats';

const SHOWN = '0a1b2c3d-0000-4000-8000-00000000000a';
const OTHER = '0a1b2c3d-0000-4000-8000-00000000000b';
/**
 * The id is in upper case while the refused paths use lower case, so the match must ignore case.
 * Jest lets a mock factory use outer variables only if their names start with "mock".
 */
const mockRoute = { id: SHOWN.toUpperCase() };
jest.mock('expo-router', () => ({ useGlobalSearchParams: () => mockRoute }));

const refused = (id: string) =>
  act(() => noteChatReadFailure(`/conversations/${id}/messages?page=1`, 404, 'Conversation not found'));

const GONE = 'That chat no longer exists. Started a new one.';

const observer = (queries: QueryClient, openNewChat: () => void) => (
  <QueryClientProvider client={queries}>
    <ToastProvider>
      <GoneChatObserver moveWords={async () => {}} openNewChat={openNewChat} />
    </ToastProvider>
  </QueryClientProvider>
);

test.each([
  ['deleted elsewhere', false, GONE],
  ['closed to a guest', true, "You're no longer in this chat"],
])('a chat that is %s is left for a new one, once', async (_, guest, notice) => {
  const queries = new QueryClient();
  queries.setQueryData(['messages', mockRoute.id], []);
  const openNewChat = jest.fn();
  noteGuestChat(SHOWN, guest);
  // Builds a new element on every call, because React may skip rendering one it has already seen,
  // and the changed route would go unread.
  const app = () => observer(queries, openNewChat);
  const view = render(app(), { wrapper: OnPhone });

  refused(OTHER);
  expect(openNewChat).not.toHaveBeenCalled();
  refused(SHOWN);
  refused(SHOWN);
  // Lets pending promises and state updates settle before the checks.
  await act(async () => {});
  expect(openNewChat).toHaveBeenCalledTimes(1);
  expect(queries.getQueryData(['messages', mockRoute.id])).toBeUndefined();
  expect(screen.getByText(notice)).toBeTruthy();

  // A guest may have been invited again and removed once more.
  const { id } = mockRoute;
  // Leaving the chat and coming back makes its next refusal count again. Ending on `id` also
  // restores the route for the next case.
  for (const next of ['new', id]) {
    mockRoute.id = next;
    view.rerender(app());
  }
  refused(SHOWN);
  await act(async () => {});
  expect(openNewChat).toHaveBeenCalledTimes(2);
  view.unmount();
  queries.clear();
});
