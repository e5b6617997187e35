import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { queryClient } from '@/cache/queryClient';
import { watchForNewDay } from '@/i18n/translation';
import { RoutineCard } from './RoutineCard';
import { routinesQueryKey } from './routineQueries';
import type { Routine } from './routineRecords';

const change = jest.spyOn(api, 'patchSchedule');
jest.spyOn(api, 'listSchedules').mockReturnValue(new Promise(() => {}));

const tides: Routine = { id: 'tides', title: 'Tides', status: 'active', schedule: { every: 'day' } };

function show(routine: Routine) {
  queryClient.setQueryData(routinesQueryKey('en'), [routine]);
  render(
    <QueryClientProvider client={queryClient}>
      <InApp>
        <RoutineCard task={tides} />
      </InApp>
    </QueryClientProvider>,
  );
}
const toggle = () => act(async () => fireEvent.press(screen.getByRole('switch')));
const isOn = () => screen.getByRole('switch').props.accessibilityState.checked;

beforeEach(() => {
  jest.useFakeTimers();
  change.mockReset();
});
afterEach(() => queryClient.clear());

test('a pause shows before the server answers, and is sent once', async () => {
  let answer = (_: Routine) => {};
  change.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  show(tides);
  await toggle();
  await toggle();
  expect(screen.getByText('Paused · Daily 09:00')).toBeTruthy();
  expect(change.mock.calls).toEqual([['tides', { status: 'paused' }, 'en']]);
  await act(async () => answer({ ...tides, status: 'paused' }));
  expect(isOn()).toBe(false);
});

test('a refused resume is taken back, with the reason', async () => {
  const refusal = Object.assign(new ApiError(400, 'Refused'), {
    responseBody: { detail: 'ROUTINE_LIMIT:3' },
  });
  change.mockRejectedValue(refusal);
  show({ ...tides, status: 'paused' });
  await toggle();
  expect(screen.getByText('Your plan keeps up to 3 tasks enabled')).toBeTruthy();
  expect(isOn()).toBe(false);
});

test('what was tomorrow is today in an app that stays open over night', () => {
  jest.setSystemTime(new Date(2026, 2, 5, 23, 58));
  watchForNewDay();
  show({ ...tides, next_run_at: new Date(2026, 2, 6, 9).toISOString() });
  expect(screen.getByText(/Next\stomorrow/)).toBeTruthy();
  act(() => jest.advanceTimersByTime(3 * 60_000));
  expect(screen.getByText(/Next\stoday/)).toBeTruthy();
});

test('a routine that never asks says so, also to those who only see its card below a reply', () => {
  show({ ...tides, skip_confirmations: true });
  expect(screen.getByText('Don’t ask before sending, publishing, or paying')).toBeTruthy();
});
