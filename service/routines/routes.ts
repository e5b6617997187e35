/*
 * Serves routines over HTTP: one set of routes lets a signed-in account list, create, change,
 * delete and run its routines, and a second one changes a routine named in the request body. The
 * handlers find the routine and shape the answer, while the rules for planning and running are
 * left to the routines object. Changes are made on the stored object itself, so the record built
 * afterwards already shows them.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { knownSkills } from '../skills/state';
import type { Routine, Run } from './state';

const MOST_RUNS = 100;

const instant = (at: number | null) => at && new Date(at).toISOString();

/**
 * The answer uses its own field names, so a new field of a run stays out of it until it is added
 * here.
 */
const runRecord = (run: Run) => ({
  id: run.id,
  status: run.status,
  started_at: instant(run.startedAt),
  location_used: run.location,
  reason: run.reason,
  error: run.error,
  output: run.output,
  conversation_id: run.conversationId,
  message_id: run.messageId,
});

export function routineRoutes({ state, routines }: Service) {
  const routes = new Hono<ApiEnv>();

  const record = (routine: Routine, account: Account) => {
    // Account and creation time are held back, and the next run is sent as text under another
    // name. All other fields go out through the spread, so a field added to a routine appears in
    // the answer by itself.
    const { accountId: _account, madeAt: _madeAt, nextRunAt, ...kept } = routine;
    const last = routines.lastRun(routine);
    const skill = knownSkills(state.skills, account).find((one) => one.id === routine.skill_id);
    return {
      ...kept,
      bot_id: null,
      is_running: routines.isRunning(routine),
      next_run_at: instant(nextRunAt),
      last_run: last && { at: instant(last.startedAt), status: last.status, reason: last.reason },
      skill_name: skill ? skill.name_en || skill.name_zh : null,
    };
  };
  // Someone else's routine gets the same 404 as an unknown id, so the answer doesn't reveal that
  // it exists.
  const find = (c: ApiContext): Routine => {
    const account = signedIn(c);
    return (
      state.routines.routines.find((one) => one.id === c.req.param('id') && one.accountId === account.id) ??
      refuse(404, 'Routine not found')
    );
  };

  routes.get('/today/schedules', (c) => {
    const account = signedIn(c);
    const own = state.routines.routines.filter((one) => one.accountId === account.id);
    return c.json({ items: own.map((one) => record(one, account)) });
  });

  routes.get('/today/schedules/options', (c) => {
    const account = signedIn(c);
    const devices = state.computers.devices.filter((one) => one.accountId === account.id && one.online);
    return c.json({
      timezone: c.req.header('X-Timezone') || 'UTC',
      devices: devices.map(({ id, name }) => ({ device_id: id, name })),
      model_name: 'DeepSeek V4.1 Flash',
      reasoning_effort: 'low',
    });
  });

  routes.post('/today/schedules', async (c) => {
    const account = signedIn(c);
    return c.json(record(routines.create(account.id, await readBody(c)), account));
  });

  routes.patch('/today/schedules/:id', async (c) => {
    // The routine is looked up before the body is read, so an unknown id is answered with 404
    // whatever the body holds.
    const routine = find(c);
    routines.change(routine, await readBody(c));
    return c.json(record(routine, signedIn(c)));
  });

  routes.delete('/today/schedules/:id', (c) => {
    routines.delete(find(c));
    return c.json({ success: true });
  });

  routes.post('/today/schedules/:id/run', (c) => {
    // Returns as soon as the run has started; its outcome shows up later in the list of runs.
    routines.run(find(c));
    return c.json({ success: true });
  });

  routes.get('/today/schedules/:id/runs', (c) => {
    const { id } = find(c);
    // New runs are put at the front of the list, so the cut drops the oldest ones.
    const runs = state.routines.runs.filter((one) => one.routineId === id).slice(0, MOST_RUNS);
    return c.json({ items: runs.map(runRecord) });
  });

  return routes;
}

export function routineSwitches({ state, routines, changed }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/routine', async (c) => {
    // The id only selects the routine and is kept out of the changes.
    const { id, ...changes } = await readBody(c);
    const routine = state.routines.routines.find((one) => one.id === textOf(id));
    if (!routine) return refuse(404, 'Routine not found');
    routines.change(routine, changes);
    changed();
    return c.json({ success: true });
  });

  return routes;
}
