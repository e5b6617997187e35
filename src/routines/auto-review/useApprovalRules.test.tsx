/*
 * Tests the approval rules against a mocked API: one test drives the hook directly, the other
 * renders the page's content. Both go through the app's shared query client, and both need the
 * session's user to be the owner "anna". Timers are fake, so requests settle when
 * `waitForRequests` moves the clock.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, renderHook, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { AutoReviewContent } from './AutoReviewScreen';
import { type ApprovalRule, useApprovalRules } from './useApprovalRules';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

const Rules = () => (
  <InApp>
    <AutoReviewContent ownerId="anna" />
  </InApp>
);
/**
 * Advancing inside `act` lets pending promises and the renders that they cause finish before the
 * next check.
 */
const waitForRequests = () => act(() => jest.advanceTimersByTimeAsync(100));

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(session, 'getUserId').mockReturnValue('anna');
  jest.spyOn(api, 'getPreferences').mockResolvedValue({ cloud_action_mode: 'ask' });
});
// The client outlives a test, so without this the next one would start with cached rules.
afterEach(() => queryClient.clear());

test('a rule is listed if the server created it but its response was lost', async () => {
  const serverRules: ApprovalRule[] = [];
  // Returns a copy, so that the later push can't change the list that is already cached.
  jest.spyOn(api, 'approvalRules').mockImplementation(async () => [...serverRules]);
  jest.spyOn(api, 'createApprovalRule').mockImplementation(async ({ effect, category }) => {
    // The rule is saved before the error is thrown, so `create` has to find it by reading the list
    // again.
    serverRules.push({ id: 'rule', effect, category });
    throw new Error('The answer was lost');
  });
  const { result } = renderHook(() => useApprovalRules('anna'), { wrapper });
  await waitForRequests();
  const draft = { effect: 'allow', category: 'send_message', target: null, bot_id: null } as const;
  await act(async () => expect(await result.current.create(draft)).toBe('done'));
  await waitForRequests();
  expect(result.current.rules.data).toEqual(serverRules);
});

test('hidden characters in a rule are made visible', async () => {
  // The target has a zero-width space between "s" and "h", which would otherwise look like "sh".
  const rule = { id: 'rule', effect: 'allow', category: 'run', target: 's\u200bh' } as const;
  jest.spyOn(api, 'approvalRules').mockResolvedValue([rule]);
  renderRouter({ index: Rules }, { wrapper });
  await waitForRequests();
  expect(screen.getByText('Allow automatically · s‹U+200B›h')).toBeTruthy();
});
