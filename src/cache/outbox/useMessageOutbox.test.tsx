/*
 * Renders the hook several times for the same owner and chat, as several open screens would, to
 * check who sees a waiting message. With `persist` true the hooks read one shared outbox; with
 * `persist` false a hook keeps an outbox of its own in a ref.
 */
import { outboxRow } from '@test/outboxRow';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { clearMessageOutboxes } from './outboxStore';
import { useMessageOutbox } from './useMessageOutbox';

const message = outboxRow('q1');

const openChat = (persist: boolean) => renderHook(() => useMessageOutbox('me', 'chat', persist)).result;
const ready = (chat: ReturnType<typeof openChat>) => waitFor(() => expect(chat.current.ready).toBe(true));
const add = (chat: ReturnType<typeof openChat>) =>
  act(async () => {
    await chat.current.update((items) => [...items, message]);
  });

afterEach(() => act(() => clearMessageOutboxes('me')));

test('all screens of a chat show the same waiting messages; after signing out, none', async () => {
  const [first, second] = [openChat(true), openChat(true)];
  await ready(first);
  await add(first);
  expect(second.current.items).toEqual([message]);
  await act(() => clearMessageOutboxes('me'));
  await ready(second);
  expect(second.current.items).toEqual([]);
});

test('what is not to be kept belongs to its screen alone', async () => {
  const [incognito, other] = [openChat(false), openChat(true)];
  await ready(other);
  await add(incognito);
  expect(incognito.current.items).toEqual([message]);
  // The last hook is opened after the message was added: even a second unpersisted screen of the
  // same chat starts empty.
  expect([other.current.items, openChat(false).current.items]).toEqual([[], []]);
});
