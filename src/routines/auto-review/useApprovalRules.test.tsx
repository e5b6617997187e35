import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { type ApprovalRule, useApprovalRules } from './useApprovalRules';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test('a rule that holds is listed, though the answer to its making was lost', async () => {
  jest.useFakeTimers();
  const pass = () => act(() => jest.advanceTimersByTimeAsync(100));
  const kept: ApprovalRule[] = [];
  jest.spyOn(session, 'getUserId').mockReturnValue('anna');
  jest.spyOn(api, 'getPreferences').mockResolvedValue({ cloud_action_mode: 'ask' });
  jest.spyOn(api, 'approvalRules').mockImplementation(async () => [...kept]);
  jest.spyOn(api, 'createApprovalRule').mockImplementation(async ({ effect, category }) => {
    kept.push({ id: 'rule', effect, category });
    throw new Error('The answer was lost');
  });
  const { result } = renderHook(() => useApprovalRules('anna'), { wrapper });
  await pass();
  const draft = { effect: 'allow', category: 'send_message', target: null, bot_id: null } as const;
  await act(async () => expect(await result.current.create(draft)).toBe('done'));
  await pass();
  expect(result.current.rules.data).toEqual(kept);
  queryClient.clear();
});
