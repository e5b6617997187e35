import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import type { ReactNode } from 'react';
import { RefreshControl } from 'react-native';
import { api } from '@/api/api';
import type { TodayPulse } from '@/api/endpoints/work/today';
import { queryClient } from '@/cache/queryClient';
import { TodayHub } from './TodayHub';

// A frozen component suspends forever, and `act` would wait for it.
jest.mock('react-freeze', () => ({ Freeze: ({ children }: { children: ReactNode }) => children }));

const read = jest.spyOn(api, 'getTodayPulse');
const close = jest.spyOn(api, 'setTodayTodo');
jest.spyOn(api, 'listSchedules').mockResolvedValue([]);

const plants = { id: 'card', kind: 'todo', title: 'Plants', source: { task_id: 'todo' } };
const pulse: TodayPulse = { cards: [plants] };

const Hub = () => (
  <QueryClientProvider client={queryClient}>
    <InApp>
      <TodayHub tab="chat" />
    </InApp>
  </QueryClientProvider>
);
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const tick = () => fireEvent.press(screen.getByRole('checkbox'));

async function open() {
  renderRouter({ index: Hub });
  await pass(100);
}

beforeEach(() => {
  jest.useFakeTimers();
  read.mockReset().mockResolvedValue(pulse);
  close.mockReset().mockResolvedValue(null);
});
afterEach(() => queryClient.clear());

test('a tick taken back is not sent; one that stays goes once, and no late answer brings the card back', async () => {
  await open();
  tick();
  tick();
  await pass(2000);
  expect(close).not.toHaveBeenCalled();

  let answer = (_: TodayPulse) => {};
  read.mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  void queryClient.refetchQueries({ queryKey: ['today-pulse'] });
  tick();
  await pass(1500);
  expect(close.mock.calls).toEqual([['todo', 'done']]);
  answer(pulse);
  await pass(100);
  expect(screen.queryByText('Plants')).toBeNull();
});

test('what the server refuses stands there again', async () => {
  close.mockRejectedValue(new Error('Lost'));
  await open();
  tick();
  await pass(2000);
  expect(screen.getByRole('checkbox').props.accessibilityState).toMatchObject({ checked: false });
});

test('who leaves takes no tick along', async () => {
  await open();
  tick();
  screen.unmount();
  expect(close).toHaveBeenCalledTimes(1);
});

test('a pull asks for a new digest, which is read as usual from then on', async () => {
  await open();
  read.mockClear();
  const [control] = screen.UNSAFE_getAllByType(RefreshControl);
  await act(async () => control?.props.onRefresh());
  await pass(100);
  await act(() => queryClient.invalidateQueries({ queryKey: ['today-pulse'] }));
  expect(read.mock.calls.map(([, anew = false]) => anew)).toEqual([true, false]);
});
