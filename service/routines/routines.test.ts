/*
 * Tests routines through the HTTP interface, from creation to the finished run and its message in
 * a chat. The tests share one service and one account, so routines left by one test still count
 * towards the limit in the next.
 */
import { fastTime } from '@test/fastTime';
import { serviceForTests } from '../testing/serviceForTests';

fastTime(50);
const { call, signIn } = serviceForTests();

let token = '';
beforeAll(async () => {
  token = await signIn();
});

/**
 * Reads the token at the time of the call, since it is still empty when this function is defined.
 */
const ask = (method: string, path: string, body?: unknown) => call(method, path, body, token);
const daily = { kind: 'recurring', every: 'day', interval: 1, time: '09:00' };
const create = (given: object) =>
  ask('POST', '/today/schedules', { title: 'Tide', prompt: 'High or low?', schedule: daily, ...given });

/**
 * Asks again until the newest run has ended, also while there is no run yet. It has no limit of
 * its own, so a run that never ends is caught by the test's timeout.
 */
async function firstRun(id: unknown) {
  for (;;) {
    const { items } = (await ask('GET', `/today/schedules/${id}/runs`)).body;
    const run = Array.isArray(items) && items[0];
    if (run && run.status !== 'running') return run;
  }
}

test('a one-time routine runs when it is due, and its result stands in a chat', async () => {
  const at = new Date(Date.now() + 20_000).toISOString();
  // The milliseconds are cut off because the schedule reader accepts no fractions of a second.
  const { body } = await create({ schedule: { kind: 'once', at: `${at.slice(0, 19)}Z` } });
  const run = await firstRun(body.id);
  const { messages } = (await ask('GET', `/conversations/${run.conversation_id}/messages`)).body;
  expect(messages).toMatchObject([
    { is_user: true, content: '' },
    { id: run.message_id, metadata: { scheduled_task: { task_id: body.id, run_id: run.id } } },
  ]);
  const { items } = (await ask('GET', '/today/schedules')).body;
  expect(items).toContainEqual(expect.objectContaining({ id: body.id, status: 'done', next_run_at: null }));
});

test('a routine whose time has passed is over, until it gets another', async () => {
  const past = { kind: 'once', at: '2020-01-01T09:00:00' };
  const { body } = await create({ schedule: past });
  expect(body).toMatchObject({ status: 'done', next_run_at: null });
  const { body: changed } = await ask('PATCH', `/today/schedules/${body.id}`, { schedule: daily });
  expect(changed).toMatchObject({ status: 'active', next_run_at: expect.any(String) });
  // Takes the now active routine away again, so that it fills no place under the limit.
  await ask('DELETE', `/today/schedules/${body.id}`);
});

test('a routine runs once at a time, fails with a reason, and counts for the plan', async () => {
  const { body } = await create({ prompt: 'demo fail' });
  expect((await ask('POST', `/today/schedules/${body.id}/run`)).status).toBe(200);
  // The first run is still going on, so a second start is refused.
  expect((await ask('POST', `/today/schedules/${body.id}/run`)).status).toBe(409);
  expect(await firstRun(body.id)).toMatchObject({ status: 'failed', error: expect.any(String) });

  expect(await create({ timezone: 'Mars/Olympus' })).toMatchObject({ status: 422 });
  const answers = [];
  // The routine above stays active although its run failed. With it and up to four new ones, the
  // account needs at least five other active routines for the fifth request to be refused.
  for (let more = 0; more < 5; more += 1) answers.push((await create({})).body);
  expect(answers.at(-1)).toEqual({ detail: 'ROUTINE_LIMIT:10' });
});
