import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type ReactNode } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { useChatSelection } from './useChatSelection';

const mockUser = { id: 'ana' };
jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => ({ user: mockUser }) }));

const OPUS = 'claude:claude-opus-5-5';
const wrapper = ({ children }: { children: ReactNode }) =>
  createElement(QueryClientProvider, { client: queryClient }, children);
const open = (id?: string) => renderHook(() => useChatSelection(id), { wrapper }).result;
const choose = (shown: ReturnType<typeof open>, effort: string) =>
  act(async () => shown.current.choose(OPUS, effort));

let stored = { preferred_model: OPUS, preferred_reasoning_effort: 'high' };
beforeEach(() => {
  jest.spyOn(api, 'getPreferences').mockImplementation(async () => stored);
});
afterEach(() => {
  queryClient.clear();
  jest.restoreAllMocks();
});

test('a chat that the device lists has its own model at once, and keeps it when a choice is refused', async () => {
  jest.spyOn(api, 'getConversation').mockImplementation(() => new Promise(() => {}));
  const save = jest.spyOn(api, 'updateConversationSelection');
  const threads = [{ id: 'c', kind: 'chat', chat_model: OPUS, reasoning_effort: 'low' }];
  queryClient.setQueryData(threadsQuery.queryKey, { threads });
  const shown = open('c');
  expect(shown.current).toMatchObject({ model: OPUS, effort: 'low', settled: true });

  let refuse = (_: Error) => {};
  save.mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)));
  await choose(shown, 'max');
  expect(shown.current.effort).toBe('max');
  await act(async () => refuse(new Error('no')));
  expect(shown.current.effort).toBe('low');
});

test('a first choice that is refused late does not undo the second', async () => {
  jest.spyOn(api, 'getConversation').mockResolvedValue(null);
  let refuse = (_: Error) => {};
  jest
    .spyOn(api, 'updateConversationSelection')
    .mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)))
    .mockReturnValueOnce(new Promise(() => {}));
  const shown = open('c');
  await choose(shown, 'low');
  await choose(shown, 'max');
  await act(async () => refuse(new Error('no')));
  expect(shown.current.effort).toBe('max');
});

test('without a chat the choice is the account’s, and comes back as the server has it when refused', async () => {
  const shown = open();
  expect(shown.current.settled).toBe(false);
  await waitFor(() => expect(shown.current).toMatchObject({ model: OPUS, effort: 'high', settled: true }));
  stored = { ...stored, preferred_reasoning_effort: 'medium' };
  jest.spyOn(api, 'updateChatSelection').mockRejectedValue(new Error('no'));
  await choose(shown, 'low');
  await waitFor(() => expect(shown.current.effort).toBe('medium'));
});
