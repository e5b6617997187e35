/*
 * Tests the `useChatSelection` hook with API methods replaced by spies and with the app's own
 * query client. The tests hold promises open and refuse them at a chosen moment, to see what the
 * hook shows before and after the server's answer.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type ReactNode } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { useChatSelection } from './useChatSelection';

/**
 * Jest moves `jest.mock` above the imports and lets its factory use outer variables whose names
 * begin with `mock`.
 */
const mockUser = { id: 'ana' };
jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => ({ user: mockUser }) }));

const OPUS = 'claude:claude-opus-5-5';
const wrapper = ({ children }: { children: ReactNode }) =>
  createElement(QueryClientProvider, { client: queryClient }, children);
/**
 * The returned object stays the same, and its `current` holds the result of the latest render.
 */
const open = (id?: string) => renderHook(() => useChatSelection(id), { wrapper }).result;
const choose = (hook: ReturnType<typeof open>, effort: string) =>
  act(async () => hook.current.choose(OPUS, effort));

/**
 * The spy reads this variable when it is called, so assigning a new object changes the next
 * answer.
 */
let stored = { preferred_model: OPUS, preferred_reasoning_effort: 'high' };
beforeEach(() => {
  jest.spyOn(api, 'getPreferences').mockImplementation(async () => stored);
});
afterEach(() => {
  // The client is shared by all tests here, so cached selections would otherwise reach the next
  // one.
  queryClient.clear();
  jest.restoreAllMocks();
});

test('a listed chat shows its model at once, and again after a choice was refused', async () => {
  // The record never arrives, so the model shown can only come from the list of threads.
  jest.spyOn(api, 'getConversation').mockImplementation(() => new Promise(() => {}));
  const save = jest.spyOn(api, 'updateConversationSelection');
  const threads = [{ id: 'c', kind: 'chat', chat_model: OPUS, reasoning_effort: 'low' }];
  queryClient.setQueryData(threadsQuery.queryKey, { threads });
  const hook = open('c');
  expect(hook.current).toMatchObject({ model: OPUS, effort: 'low', settled: true });

  let refuse = (_: Error) => {};
  // A promise runs its function immediately, so `refuse` is already the real reject function when
  // the choice is made.
  save.mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)));
  await choose(hook, 'max');
  expect(hook.current.effort).toBe('max');
  await act(async () => refuse(new Error('no')));
  expect(hook.current.effort).toBe('low');
});

test("the late refusal of a first choice doesn't undo the second", async () => {
  jest.spyOn(api, 'getConversation').mockResolvedValue(null);
  let refuse = (_: Error) => {};
  jest
    .spyOn(api, 'updateConversationSelection')
    .mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)))
    .mockReturnValueOnce(new Promise(() => {}));
  const hook = open('c');
  await choose(hook, 'low');
  await choose(hook, 'max');
  // By now the latest choice is 'max', so the refusal of 'low' finds that it is outdated and
  // clears nothing.
  await act(async () => refuse(new Error('no')));
  expect(hook.current.effort).toBe('max');
});

test("without a chat, the account's default is chosen, and reloaded if the server refuses the choice", async () => {
  const hook = open();
  expect(hook.current.settled).toBe(false);
  await waitFor(() => expect(hook.current).toMatchObject({ model: OPUS, effort: 'high', settled: true }));
  // 'medium' differs from both the loaded 'high' and the chosen 'low', so it can only appear
  // through a reload.
  stored = { ...stored, preferred_reasoning_effort: 'medium' };
  jest.spyOn(api, 'updateChatSelection').mockRejectedValue(new Error('no'));
  await choose(hook, 'low');
  await waitFor(() => expect(hook.current.effort).toBe('medium'));
});
