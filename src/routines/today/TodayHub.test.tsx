/*
 * Runs the hub on its "chat" tab with a mocked API and fake timers, and checks when a ticked to-do
 * reaches the server and what the page shows afterwards. The tests share one pulse with a single
 * to-do and the app's own query client, whose cache is cleared after each test. Time moves only
 * through `advance`, so the waits are chosen against the 1400 ms in which a tick can be undone.
 */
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
const setTodo = jest.spyOn(api, 'setTodayTodo');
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
const advance = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const tick = () => fireEvent.press(screen.getByRole('checkbox'));

async function open() {
  renderRouter({ index: Hub });
  // Lets the mocked reads resolve and the card render, so that `tick` finds its checkbox.
  await advance(100);
}

beforeEach(() => {
  jest.useFakeTimers();
  read.mockReset().mockResolvedValue(pulse);
  setTodo.mockReset().mockResolvedValue(null);
});
afterEach(() => queryClient.clear());

test('an undone tick isn’t sent; a tick is sent once, and an older response doesn’t bring the card back', async () => {
  await open();
  tick();
  // The second press falls within the time for undoing and stops the timer, so nothing is left to
  // send after 2000 ms.
  tick();
  await advance(2000);
  expect(setTodo).not.toHaveBeenCalled();

  let respond = (_: TodayPulse) => {};
  // This read stays open until `respond` is called: it starts before the tick is sent and ends
  // after it, still listing the card.
  read.mockReturnValueOnce(
    new Promise((resolve) => {
      respond = resolve;
    }),
  );
  void queryClient.refetchQueries({ queryKey: ['today-pulse'] });
  tick();
  await advance(1500);
  expect(setTodo.mock.calls).toEqual([['todo', 'done']]);
  respond(pulse);
  await advance(100);
  expect(screen.queryByText('Plants')).toBeNull();
});

test('if the server refuses, the to-do comes back without its tick', async () => {
  setTodo.mockRejectedValue(new Error('Lost'));
  await open();
  tick();
  await advance(2000);
  expect(screen.getByRole('checkbox').props.accessibilityState).toMatchObject({ checked: false });
});

test('leaving the page sends the tick at once', async () => {
  await open();
  tick();
  // No time passes after the press, so the call can only come from the cleanup on unmounting, not
  // from the timer.
  screen.unmount();
  expect(setTodo).toHaveBeenCalledTimes(1);
});

test('pulling down asks the server for new suggestions, later reloads don’t', async () => {
  await open();
  // Forgets the reads made while opening, so that only the pull and the later reload are counted.
  read.mockClear();
  const [control] = screen.UNSAFE_getAllByType(RefreshControl);
  await act(async () => control?.props.onRefresh());
  await advance(100);
  await act(() => queryClient.invalidateQueries({ queryKey: ['today-pulse'] }));
  expect(read.mock.calls.map(([, asksForNew = false]) => asksForNew)).toEqual([true, false]);
});
