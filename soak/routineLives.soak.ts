/*
 * Plays random acts and network trouble on two devices, then checks that the service and both
 * screens hold what was wanted. Each trial starts a world and two apps, trims the seeded routines
 * and lets the acts note their intentions in a shared `Wishes`. Afterwards `faultsOf` first
 * finishes what is still unsent and then compares; it returns null when all agree. The seed drives
 * the random choices, and the apps are left before the world is closed.
 */
import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import type { Routine } from '../src/routines/routineRecords';
import { startClient, until } from '../test/accountClient';
import { randomNumbers } from '../test/randomNumbers';
import {
  type Acts,
  byEach,
  type LifeDevice,
  playActs,
  type Random,
  startWorld,
  troubleIn,
  type World,
  waitForRecovery,
} from './life';

const MOST_ACTS = 10;
const LEFT = 3;
const PATH = '/today/schedules';

async function startApp(origin: string) {
  const app = await startClient(origin);
  // Loaded inside the function and after `startClient`, since each app needs its own copy of
  // `shown`. One shared import would mix the lists of the two devices.
  const screen: typeof import('./routineScreen') = require('./routineScreen');
  const edits: typeof import('../src/routines/unsentEdits') = require('../src/routines/unsentEdits');
  const kept: typeof import('../src/routines/sheet/storedEdits') = require('../src/routines/sheet/storedEdits');
  const drafts: typeof import('../src/composer/drafts/composerDrafts') = require('../src/composer/drafts/composerDrafts');
  await drafts.restoreComposerDrafts();
  const hide = screen.showRoutines();
  return {
    ...app,
    ...screen,
    unsentEdits: edits.unsentEdits,
    restoreEdits: kept.restoreEdits,
    // Stands after the spreads so that it replaces the client's own `leave`: the screen is
    // unmounted before the client goes.
    leave() {
      hide();
      app.leave();
    },
  };
}
type App = Awaited<ReturnType<typeof startApp>>;
/**
 * `kept` is handed to the next start after a restart, while `app` is replaced.
 */
type Device = { kept: LifeDevice; app: App };

type Wishes = {
  /** The instructions of each new routine. */
  made: Set<string>;
  /** Instructions of deleted routines, by id. */
  deleted: Map<string, string>;
  /** The last name given, by routine and device. */
  names: Map<string, Map<Device, string>>;
};

async function startDevice(world: World, as?: LifeDevice): Promise<Device> {
  const { app, device } = await world.startApp(startApp, as);
  return { kept: device, app };
}

async function restart(world: World, device: Device) {
  device.app.setAppPhase('background');
  await pause(100);
  device.kept.dead = true;
  device.app.leave();
  void device.app.session.clear().catch(() => {});
  // The same object gets the new app, because `devices` and the maps in `wishes.names` hold this
  // very object. A new one would leave the acts on the closed app and count as a third device.
  Object.assign(device, await startDevice(world, device.kept));
  device.app.restoreEdits('new');
}

const unsentName = ({ app }: Device, id: string) => app.unsentEdits(id).name;

function actsOf(world: World, devices: readonly Device[], wishes: Wishes, random: Random): Acts {
  const routineOn = ({ app }: Device) => app.shown.list[random(app.shown.list.length)];
  const acts: Record<string, (device: Device) => unknown> = {
    async make({ app }) {
      // An earlier text that could not be saved is still in the form.
      const sheet = await app.openSheet('new');
      if (!sheet) return;
      // The size serves as a running number: with two texts noted, the next is `do 2`. No await
      // stands between reading the size and adding the text, so two devices can't pick the same
      // one. A restored text is already in the set and adds nothing.
      const instructions = sheet.form.instructions || `do ${wishes.made.size}`;
      wishes.made.add(instructions);
      sheet.edit({ name: 'New', instructions });
      await until(() => app.shown.sheet?.canCreate);
      // Not awaited, so that later acts can cut in while the creation is under way.
      void app.shown.sheet?.create();
    },
    async rename(device) {
      const routine = routineOn(device);
      // A new routine isn't renamed while the other device still tries to create it: that device would not
      // recognise its own.
      if (devices.some(({ app }) => app.unsentEdits('new').instructions === routine?.prompt)) return;
      const sheet = routine && (await device.app.openSheet(routine.id));
      if (!sheet) return;
      const name = `name ${random(1_000_000)}`;
      // A later name from the same device replaces its earlier one. The other device's last name
      // stays, as either may win.
      const known = wishes.names.get(routine.id) ?? new Map<Device, string>();
      wishes.names.set(routine.id, known.set(device, name));
      sheet.edit({ name });
      sheet.saveOnBlur('name');
    },
    async 'pause or go on'(device) {
      const routine = routineOn(device);
      const sheet = routine && (await device.app.openSheet(routine.id));
      void sheet?.existing.toggleActive(random(2) === 1);
    },
    async 'pause or go on in the list'(device) {
      const routine = routineOn(device);
      if (routine) void device.app.shown.actions?.setStatus(routine, random(2) ? 'active' : 'paused');
    },
    async run(device) {
      const routine = routineOn(device);
      const sheet = routine && (await device.app.openSheet(routine.id));
      void sheet?.existing.runNow();
    },
    'run in the list'(device) {
      const routine = routineOn(device);
      if (routine) void device.app.shown.actions?.run(routine);
    },
    delete(device) {
      const routine = routineOn(device);
      if (!routine || random(2)) return;
      // Noted before the request goes out: if it fails, the wish still stands and `finishWishes`
      // asks again. The text is kept so that `faultsOf` doesn't take the missing routine for a
      // lost one.
      wishes.deleted.set(routine.id, routine.prompt ?? '');
      void device.app.shown.actions?.remove([routine]);
    },
    async 'away for a moment'({ app }) {
      app.setAppPhase('background');
      await pause(random(300));
      app.setAppPhase('active');
    },
    'app restarted': (device) => restart(world, device),
  };
  // The random settings below are drawn once, when the acts are built, so a kind of trouble keeps
  // its delay for the whole trial.
  const trouble = troubleIn(world);
  return {
    ...byEach(devices, acts),
    ...Object.fromEntries([
      trouble('creation cut', { path: PATH, method: 'POST', drop: true }),
      trouble('answer of the creation cut', { path: PATH, method: 'POST', drop: 1 }),
      trouble('change cut', { path: `${PATH}/*`, method: 'PATCH', drop: random(2) ? true : 1 }),
      trouble('change late', { path: `${PATH}/*`, method: 'PATCH', delayMs: random(1500) }),
      trouble('deletion cut', { path: `${PATH}/*`, method: 'DELETE', drop: random(2) ? true : 1 }),
      trouble('run cut', { path: `${PATH}/*/run`, method: 'POST', drop: random(2) ? true : 1 }),
      trouble('list late', { path: PATH, method: 'GET', delayMs: random(1500) }),
      trouble('list refused', { path: PATH, method: 'GET', status: 500 }),
    ]),
  };
}

async function finishWishes(device: Device, { deleted }: Wishes) {
  const { app } = device;
  // An opening sheet restores what the last run of the app left unsaved.
  for (const id of ['new', ...app.shown.list.map((routine) => routine.id)]) app.restoreEdits(id);
  if (app.unsentEdits('new').instructions) {
    const sheet = await app.openSheet('new');
    await sheet?.create();
  }
  // Deletion is looked at first, as a routine that is to go needs no name. The loop runs over the
  // array shown at its start, so a refresh that replaces `shown.list` doesn't disturb it.
  for (const routine of app.shown.list) {
    if (deleted.has(routine.id)) await app.shown.actions?.remove([routine]);
    // Opening the sheet sends what could not be saved before.
    else if (unsentName(device, routine.id)) {
      await app.openSheet(routine.id);
      // A timeout isn't an error here; the comparison in `faultsOf` judges the outcome.
      await until(() => !unsentName(device, routine.id), 3000).catch(() => {});
    }
  }
  app.closeSheet();
}

/**
 * Gives one line per routine, for comparing and for the report. Id `r-12ab`, title `New`, prompt
 * `do 0` and status `active` give `12ab New do 0 active`; empty parts drop out.
 */
const shownOf = ({ id, title, prompt, status, is_running }: Routine) =>
  [id.slice(-4), title, prompt, status, is_running && 'running'].filter(Boolean).join(' ');

async function faultsOf(devices: readonly Device[], wishes: Wishes) {
  // One device at a time, so that the second doesn't send again what the first is just finishing.
  for (const device of devices) await finishWishes(device, wishes);
  const saved = (await devices[0]?.app.savedRoutines()) ?? [];
  const lines = saved.map(shownOf).join('\n');
  const times = (instructions: string) => saved.filter(({ prompt }) => prompt === instructions).length;
  const isDeleted = saved.some(({ id }) => wishes.deleted.has(id));
  const twice = [...wishes.made].filter((one) => times(one) > 1);
  const gone = [...wishes.deleted.values()];
  // With `do 0` and `do 1` made, `do 1` deleted and `do 0` saved twice, `twice` holds `do 0` and
  // `lost` is empty.
  const lost = [...wishes.made].filter((one) => !times(one) && !gone.includes(one));
  // A routine nobody renamed passes. Otherwise its title must be the last name from one of the
  // devices; a missing title counts as empty text.
  const names = saved.flatMap(({ id, title }) => {
    const given = wishes.names.get(id);
    return !given || [...given.values()].includes(title ?? '')
      ? []
      : [{ id, title, given: [...given.values()] }];
  });
  // The joined lines make the order count too: the right routines in another order still differ.
  const differs = devices.some(({ app }) => app.shown.list.map(shownOf).join('\n') !== lines);
  // A run still going counts as a fault, so the check passes only once the runs have ended.
  const runs = saved.some(({ is_running }) => is_running);
  return isDeleted || twice.length || lost.length || names.length || differs || runs
    ? {
        isDeleted,
        twice,
        lost,
        names,
        runs,
        lines,
        shown: devices.map(({ app }) => app.shown.list.map(shownOf)),
      }
    : null;
}

/** The number of active routines is limited: further new ones would be refused. */
async function makeRoom(devices: readonly Device[]) {
  const app = devices[0]?.app;
  const seeded = (await app?.savedRoutines()) ?? [];
  // With five seeded routines this deletes the fourth and the fifth. With fewer than three, the
  // wait below would not be met.
  for (const { id } of seeded.slice(LEFT)) await app?.api.deleteSchedule(id);
  await until(() => devices.every(({ app }) => app.shown.list.length === LEFT));
}

const soak: Soak = {
  name: 'routines: made, changed and run on two devices, they are what their user wanted last',
  trials: 200,
  atOnce: 16,
  async trial(seed) {
    const random = randomNumbers(seed * 7919);
    const world = await startWorld();
    const devices = [await startDevice(world), await startDevice(world)];
    const wishes: Wishes = { made: new Set(), deleted: new Map(), names: new Map() };
    try {
      await makeRoom(devices);
      // Plays 4 to 13 acts, as `random(10)` gives 0 to 9.
      const story = await playActs(
        world,
        actsOf(world, devices, wishes, random),
        random,
        4 + random(MOST_ACTS),
      );
      await waitForRecovery(() => faultsOf(devices, wishes), story);
    } finally {
      // Reads `app` only now, so that a restarted device leaves its current app.
      for (const { app } of devices) app.leave();
      await world.close();
    }
  },
};

export default soak;
