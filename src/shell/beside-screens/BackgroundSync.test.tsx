import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { notificationCentre } from '@test/platform/system/notifications';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import type { ReactNode } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { patchActivity } from '@/conversations/activity/activityStore';
import { TodayHub } from '@/routines/today/TodayHub';
import { BackgroundSync } from './BackgroundSync';

jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => ({ user: { id: 'ana' }, initializing: false }) }));
jest.mock('@/platform/storage/secureStorage', () =>
  jest.requireActual('@test/platform/storage/secureStorage'),
);
// A frozen screen suspends forever, and `act` would wait for it.
jest.mock('react-freeze', () => ({ Freeze: ({ children }: { children: ReactNode }) => children }));

const inAnHour = new Date(Date.now() + 3_600_000).toISOString();
const plants = { id: 'plants', title: 'Water the plants', due_at: inAnHour };
const call = { id: 'call', title: 'Call Ben', due_at: inAnHour };
const reminders = () => [...notificationCentre.scheduled.values()].map(({ body }) => body).sort();

const App = () => (
  <QueryClientProvider client={queryClient}>
    <InApp>
      <BackgroundSync />
      <TodayHub tab="chat" />
    </InApp>
  </QueryClientProvider>
);

test('reminders follow to-dos that a reply creates or the user completes', async () => {
  notificationCentre.pushToken = null;
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
  for (const read of ['listSchedules', 'getCalendarEvents', 'listMyApps', 'listAppSaves'] as const)
    jest.spyOn(api, read).mockResolvedValue([]);
  jest.spyOn(api, 'getTodayPulse').mockResolvedValue({
    cards: [{ id: 'card', kind: 'todo', title: plants.title, source: { task_id: plants.id } }],
  });
  jest.spyOn(api, 'setTodayTodo').mockResolvedValue(null);
  const toDos = jest.spyOn(api, 'getTasks').mockResolvedValue([plants]);
  renderRouter({ index: App });
  await waitFor(() => expect(reminders()).toEqual(['Water the plants']));

  act(() => void patchActivity('chat', { phase: 'streaming' }));
  toDos.mockResolvedValue([plants, call]);
  act(() => void patchActivity('chat', { phase: 'idle' }));
  await waitFor(() => expect(reminders()).toEqual(['Call Ben', 'Water the plants']));

  fireEvent.press(screen.getByRole('checkbox'));
  await waitFor(() => expect(reminders()).toEqual(['Call Ben']));
});

test('messages leave the tray once the server says that they are read, not because of a stored list', async () => {
  const empty = { threads: [], unread_total: 0 };
  let answer = (_: typeof empty) => {};
  jest.spyOn(api, 'getThreads').mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  queryClient.setQueryData(['threads'], empty, { updatedAt: 1 });
  notificationCentre.delivered = [{ type: 'ai_reply' }];
  renderRouter({ index: App });
  await act(async () => {});
  expect(notificationCentre.delivered).toHaveLength(1);

  answer(empty);
  await waitFor(() => expect(notificationCentre.delivered).toEqual([]));
});
