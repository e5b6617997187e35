import { QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { changeDraft } from '@/chat/draft/draft';
import { createOpenChat } from '@/chat/openChat';
import { ChatContext } from '@/chat/state/ChatContext';
import type { ChatParameters } from '@/chat/state/chatIdentity';
import { setProcessing } from '@/chat/state/processingFiles';
import { beginRun } from '@/chat/state/run';
import { applyLanguage } from '@/i18n/translation';
import { useSelectionHold } from '@/render/selectable-text/selectionHold';
import { modalClosing, modalOpened } from '@/ui/layout/openModals';
import { createToasts } from '@/ui/notices/toasts';
import { ComposerBar } from './ComposerBar';

const USER = { id: 'u1', name: 'Anna' };

async function showComposer(parameters: ChatParameters = {}) {
  await session.setAuth(USER, 'access', 'refresh');
  queryClient.setQueryData(['connectors', USER.id], { platforms: [{ id: 'maps', name_en: 'Maps' }] });
  queryClient.setQueryData(['skills', USER.id], { skills: [] });
  const chat = createOpenChat({
    user: USER,
    conversationId: 'new',
    parameters,
    surroundings: { toast: createToasts(), setParameters() {}, openChat() {}, openNewChat() {} },
  });
  render(
    <QueryClientProvider client={queryClient}>
      <OnPhone>
        <ChatContext value={chat}>
          <ComposerBar />
        </ChatContext>
      </OnPhone>
    </QueryClientProvider>,
  );
  await act(async () => {});
  return chat;
}

jest.mock('@/platform/screen/inputSelection', () =>
  jest.requireActual('@test/platform/screen/inputSelection'),
);
jest.mock('@/platform/storage/secureStorage', () =>
  jest.requireActual('@test/platform/storage/secureStorage'),
);
jest.mock('@/platform/system/buildChannel', () => ({ IS_CN_STORE_BUILD: true, IS_PLAY_BUILD: true }));

afterEach(() => queryClient.clear());

const button = (name: string) => screen.queryByRole('button', { name });
const type = (text: string) => fireEvent.changeText(screen.getByLabelText('Ask or build anything…'), text);

test('a connector chosen after "@" is shown above the text until it is removed', async () => {
  const chat = await showComposer();
  type('Flats near me @map');
  fireEvent.press(screen.getByText('Maps'));
  await act(() => new Promise((resolve) => requestAnimationFrame(resolve)));
  expect(chat.draft.get().text).toBe('Flats near me ');
  expect(chat.draft.get().mentionChips).toMatchObject([{ id: 'maps', name: 'Maps' }]);
  fireEvent.press(screen.getByLabelText('Remove mention of Maps'));
  expect(chat.draft.get().mentionChips).toEqual([]);
});

test('a draft says which of its files are gone until the user has seen it', async () => {
  const chat = await showComposer();
  act(() => changeDraft(chat, { lostFiles: ['boat.jpg'] }));
  screen.getByText('No longer on this phone: boat.jpg');
  fireEvent.press(screen.getByLabelText('Cancel'));
  expect(screen.queryByText(/boat\.jpg/)).toBeNull();
});

test('the button at the right sends, cancels waiting or stops the reply', async () => {
  const chat = await showComposer();
  expect(button('Send')).toBeDisabled();
  act(() => beginRun(chat, 'reply'));
  expect([button('Stop'), button('Send')]).toEqual([expect.anything(), null]);
  type('And another thing');
  expect(button('Stop')).toBeEnabled();
  expect(button('Send')).toBeEnabled();

  act(() => chat.sendWaitsFor.set('uploads'));
  fireEvent.press(screen.getByLabelText('Sends when the upload finishes. Tap to cancel'));
  expect(chat.sendWaitsFor.get()).toBeNull();
  act(() => setProcessing(chat, 0));
  expect([button('Stop'), button('Send')]).toEqual([null, null]);
});

test('a reply whose text was selected goes on when the user taps the message field', async () => {
  const { result, rerender } = renderHook(({ text }: { text: string }) => useSelectionHold(text, true), {
    initialProps: { text: 'one' },
  });
  const touch = (timestamp: number) => ({ pageX: 1, pageY: 1, timestamp });
  act(() => result.current.hold?.onTouchStart(touch(0)));
  act(() => result.current.hold?.onTouchEnd(touch(500)));
  rerender({ text: 'one more' });
  expect(result.current.value).toBe('one');
  await showComposer();
  fireEvent(screen.getByLabelText('Ask or build anything…'), 'focus');
  expect(result.current.value).toBe('one more');
});

test('the notice about generated content follows the language', async () => {
  await showComposer();
  screen.getByText(/Replies are AI-generated/);
  act(() => applyLanguage('zh-CN'));
  screen.getByText(/内容由 AI 生成/);
  act(() => applyLanguage('en'));
});

test("a new chat doesn't open the keyboard while a dialog is open", async () => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask'] });
  for (const isAsked of [false, true]) {
    const chat = await showComposer({ focus: '1' });
    const focus = jest.spyOn(chat.composerInput ?? { focus() {} }, 'focus');
    focus.mockClear();
    if (isAsked) modalOpened('question');
    act(() => jest.advanceTimersByTime(1000));
    expect(focus).toHaveBeenCalledTimes(isAsked ? 0 : 1);
    screen.unmount();
  }
  modalClosing('question');
  jest.useRealTimers();
});
