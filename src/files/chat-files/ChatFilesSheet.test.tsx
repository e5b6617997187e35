import { QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { View } from 'react-native';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { ChatFilesSheet } from './ChatFilesSheet';
import {
  type ConversationFile,
  deleteChatFile,
  refreshIfMissing,
  useConversationFiles,
} from './useConversationFiles';

const file = (id: string, given: Partial<ConversationFile> = {}): ConversationFile => ({
  id,
  file_id: id,
  type: 'document',
  origin: 'ai',
  name: `${id}.pdf`,
  ...given,
});
const getFiles = jest.spyOn(api, 'getConversationFiles');
const remove = jest.spyOn(api, 'kbDeleteItem');
jest.spyOn(View.prototype, 'measureInWindow').mockImplementation((tell) => tell(0, 100, 300, 40));
const onClose = jest.fn();
const onLocate = jest.fn();

function Sheet() {
  const { files } = useConversationFiles('c');
  return (
    <ChatFilesSheet
      visible
      conversationId="c"
      files={files}
      onClose={onClose}
      onOpenFile={() => {}}
      onLocate={onLocate}
    />
  );
}
const pass = () => act(async () => void (await jest.advanceTimersByTimeAsync(500)));

async function show(...items: ConversationFile[]) {
  getFiles.mockResolvedValue({ items });
  render(
    <OnPhone>
      <QueryClientProvider client={queryClient}>
        <ToastProvider>
          <Sheet />
        </ToastProvider>
      </QueryClientProvider>
    </OnPhone>,
  );
  await pass();
}
const card = (name: string) => screen.queryByRole('button', { name });
const menuOf = (name: string) =>
  act(async () => void fireEvent(card(name) ?? screen.root, 'longPress', { nativeEvent: {} }));
const press = (text: string) =>
  act(async () => {
    fireEvent.press(screen.getAllByText(text).at(-1) ?? screen.root);
    await jest.advanceTimersByTimeAsync(500);
  });

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  queryClient.clear();
});
afterEach(() => jest.useRealTimers());

test('a deleted file leaves the list, and the sheet closes after the last one', async () => {
  await show(file('one'), file('two'));
  remove.mockRejectedValueOnce(new Error('busy')).mockResolvedValue(null);
  for (const left of [true, false]) {
    await menuOf('one');
    await press('Delete');
    await press('Delete');
    expect(Boolean(card('one'))).toBe(left);
  }
  expect(onClose).not.toHaveBeenCalled();
  await menuOf('two');
  await press('Delete');
  await press('Delete');
  expect(remove.mock.lastCall).toEqual([{ file_id: 'two' }]);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test("a list that was requested earlier doesn't bring back a deleted file", async () => {
  const items = [file('one'), file('two')];
  await show(...items);
  getFiles.mockImplementationOnce(
    () => new Promise((resolve) => setTimeout(() => resolve({ items }), 10_000)),
  );
  getFiles.mockResolvedValue({ items: [file('two')] });
  remove.mockResolvedValue(null);
  refreshIfMissing('c', 'one', 3);
  await act(async () => void (await deleteChatFile('c', file('one'))));
  await act(async () => void (await jest.advanceTimersByTimeAsync(11_000)));
  expect([card('one'), card('two')].map(Boolean)).toEqual([false, true]);
});

test('an app can only be found in the chat, and only when its message is known', async () => {
  const app = { type: 'app', file_id: undefined, app_id: 'a' };
  await show(file('known', { ...app, message_id: 'm' }), file('lost', app));
  await menuOf('known');
  expect(screen.queryByText('Delete')).toBeNull();
  await press('Show in chat');
  expect(onLocate.mock.lastCall?.[0].message_id).toBe('m');
  await menuOf('lost');
  expect(screen.queryByText('Show in chat')).toBeNull();
});

test('the list is loaded again only for files or versions that it lacks', async () => {
  await show(file('one', { version: 2 }));
  for (const [id, version] of [
    ['one', 2],
    ['one', 1],
    [undefined, 3],
  ] as const)
    refreshIfMissing('c', id, version);
  expect(getFiles).toHaveBeenCalledTimes(1);
  refreshIfMissing('c', 'one', 3);
  expect(getFiles).toHaveBeenCalledTimes(2);
});
