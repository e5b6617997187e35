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

test('pausing shows at once, and a second tap sends no second request', async () => {
  let respond = (_: Routine) => {};
  change.mockReturnValue(
    new Promise((resolve) => {
      respond = resolve;
    }),
  );
  show(tides);
  await toggle();
  await toggle();
  expect(screen.getByText('Paused · Daily 09:00')).toBeTruthy();
  expect(change.mock.calls).toEqual([['tides', { status: 'paused' }, 'en']]);
  await act(async () => respond({ ...tides, status: 'paused' }));
  expect(isOn()).toBe(false);
});

test('if the server refuses to resume, the switch goes back and the reason is shown', async () => {
  const refusal = Object.assign(new ApiError(400, 'Refused'), {
    responseBody: { detail: 'ROUTINE_LIMIT:3' },
  });
  change.mockRejectedValue(refusal);
  show({ ...tides, status: 'paused' });
  await toggle();
  expect(screen.getByText('Your plan keeps up to 3 tasks enabled')).toBeTruthy();
  expect(isOn()).toBe(false);
});

test('“tomorrow” becomes “today” at midnight while the app is open', () => {
  jest.setSystemTime(new Date(2026, 2, 5, 23, 58));
  watchForNewDay();
  show({ ...tides, next_run_at: new Date(2026, 2, 6, 9).toISOString() });
  expect(screen.getByText(/Next\stomorrow/)).toBeTruthy();
  act(() => jest.advanceTimersByTime(3 * 60_000));
  expect(screen.getByText(/Next\stoday/)).toBeTruthy();
});

test('the card says if a routine never asks for confirmation', () => {
  show({ ...tides, skip_confirmations: true });
  expect(screen.getByText('Don’t ask before sending, publishing, or paying')).toBeTruthy();
});
