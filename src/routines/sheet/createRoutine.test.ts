/*
 * Checks against a test service that retrying `createRoutine` neither duplicates a routine nor
 * mistakes an older one for it. Each test makes chosen requests fail, calls `createRoutine` again
 * under the same key and then counts what the server has stored.
 */
import { startClient } from '@test/accountClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import type { RoutineDraft } from '@/api/endpoints/work/routines';

fastTime();
const service = liveService();
const TIDES: RoutineDraft = {
  // Two spaces, because the server reduces them to one.
  title: 'Tides  here',
  prompt: 'High or low?',
  schedule: { kind: 'recurring', every: 'day', interval: 1, time: '07:00' },
  status: 'paused',
};
const POST = { path: '/today/schedules', method: 'POST' };

test('a routine whose response was lost is created only once, also if it is changed before the next try', async () => {
  const { api, queryClient, leave } = await startClient(service.origins().international);
  const { createRoutine }: typeof import('./createRoutine') = require('./createRoutine');
  const prompts = async () =>
    (await api.listSchedules('en')).flatMap(({ title, prompt }) =>
      title?.startsWith('Tides') ? [prompt] : [],
    );

  queryClient.setQueryData(['today-schedules', 'en'], await api.listSchedules('en'));
  await service.fail({ ...POST, drop: 1 });
  await createRoutine(queryClient, 'new', TIDES, 'en');
  expect(await prompts()).toEqual(['High or low?']);

  // The server saves the next routine, but its answer is lost and the list of routines can't be read.
  await service.fail({ ...POST, drop: 1 }, { path: '/today/schedules', method: 'GET', status: 400 });
  const other = { ...TIDES, prompt: 'Spring?' };
  // The check after the lost answer fails too, so the call rejects, but the record of what was
  // sent is kept for the next try.
  await expect(createRoutine(queryClient, 'new', other, 'en')).rejects.toThrow();
  // The saved routine is found by the title and prompt sent before, not by the new title, and is
  // then patched. A second creation would list 'Spring?' twice.
  await createRoutine(queryClient, 'new', { ...other, title: 'Tides of spring' }, 'en');
  expect((await prompts()).sort()).toEqual(['High or low?', 'Spring?']);
  leave();
});

test('an older routine with the same text isn’t mistaken for the new one', async () => {
  const { api, queryClient, leave } = await startClient(service.origins().international);
  const { createRoutine }: typeof import('./createRoutine') = require('./createRoutine');
  const mail = { ...TIDES, title: 'Mail' };
  await createRoutine(queryClient, 'new', mail, 'en');
  // With an empty cache, the ids of existing routines are read from the server, so the first
  // 'Mail' routine counts as known.
  queryClient.clear();
  await service.fail({ ...POST, drop: true });
  await expect(createRoutine(queryClient, 'new', mail, 'en')).rejects.toThrow();
  await createRoutine(queryClient, 'new', mail, 'en');
  // One older routine and one new one. Had the older one been taken for the new one, there would
  // be only one.
  expect((await api.listSchedules('en')).filter(({ title }) => title === 'Mail')).toHaveLength(2);
  leave();
});
