import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import type { Routine } from '../routineRecords';
import { forgetUnsentEdits } from '../unsentEdits';
import { RoutineSheet } from './RoutineSheet';
import type { RoutineTask } from './routineForm';

const create = jest.spyOn(api, 'createSchedule');
const change = jest.spyOn(api, 'patchSchedule');
const run = jest.spyOn(api, 'runScheduleNow');
jest.spyOn(api, 'listSchedules').mockResolvedValue([]);
for (const read of ['scheduleOptions', 'getThreads', 'getSocialPlatforms', 'scheduleRuns'] as const) {
  jest.spyOn(api, read).mockReturnValue(new Promise<never>(() => {}));
}

const tides: Routine = {
  id: 'tides',
  title: 'Tides',
  prompt: 'High or low?',
  status: 'active',
  timezone: 'America/New_York',
  schedule: { every: 'day', time: '07:00' },
};

function show(task: RoutineTask) {
  const close = jest.fn();
  const sheet = (shown: RoutineTask) => (
    <QueryClientProvider client={queryClient}>
      <InApp>
        <RoutineSheet task={shown} onClose={close} />
      </InApp>
    </QueryClientProvider>
  );
  const { rerender } = render(sheet(task));
  return { close, becomes: (newer: Routine) => rerender(sheet(newer)) };
}
const press = (name: string) => act(async () => fireEvent.press(screen.getByRole('button', { name })));
const write = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

beforeEach(() => {
  jest.useFakeTimers();
  for (const call of [create, change, run]) call.mockReset();
});
afterEach(() => {
  act(forgetUnsentEdits);
  queryClient.clear();
});

test('a refused routine keeps what was written, also until the sheet comes up again', async () => {
  create.mockRejectedValueOnce(new Error('Lost')).mockResolvedValue(null);
  const { close } = show('new');
  write('Name', 'Feed \n the cat');
  await press('Create');
  expect(create).not.toHaveBeenCalled();
  write('Instructions', 'At noon');
  await press('Create');
  expect(screen.getByText('Failed to save')).toBeTruthy();
  expect(close).not.toHaveBeenCalled();

  screen.unmount();
  const again = show('new');
  write('Time (HH:mm)', '9:30');
  await press('Create');
  expect(create).toHaveBeenLastCalledWith(
    expect.objectContaining({
      title: 'Feed the cat',
      prompt: 'At noon',
      schedule: expect.objectContaining({ time: '09:30' }),
    }),
    'en',
  );
  expect(again.close).toHaveBeenCalled();
});

test('a new name sends nothing but the name, and the rest follows other devices', async () => {
  change.mockImplementation(async (_, { title }) => ({ ...tides, title }));
  const { becomes } = show(tides);
  await press('Edit scheduled task');
  write('Name', 'Ebb');
  becomes({ ...tides, title: 'Flood', schedule: { every: 'day', time: '08:00' } });
  expect(screen.getByLabelText('Time (HH:mm)').props.value).toBe('08:00');
  expect(screen.getByLabelText('Name').props.value).toBe('Ebb');
  await press('Done');
  expect(change.mock.calls).toEqual([['tides', { title: 'Ebb' }, 'en']]);
});

test('one press runs a routine once', async () => {
  run.mockReturnValue(new Promise(() => {}));
  jest.mocked(api.scheduleRuns).mockResolvedValueOnce([]);
  show(tides);
  const button = await screen.findByRole('button', { name: 'Run now' });
  await act(async () => {
    fireEvent.press(button);
    fireEvent.press(button);
  });
  expect(run).toHaveBeenCalledTimes(1);
  expect(screen.getAllByText('Running')).toHaveLength(2);
});
