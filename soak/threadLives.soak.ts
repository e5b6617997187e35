/*
 * Lets two devices rename, pin, file and delete the same chats amid network trouble and restarts,
 * then compares both sidebars with the service. Field changes go through `change`, which records
 * in `Wishes` whether a value was confirmed or its request failed. `faultsOf` allows the last
 * confirmed value of either device and failed values too, since a request can fail after it took
 * effect. It returns null when lists, counts and values agree. The chats of a trial must show on
 * both devices before the acts begin.
 */
import { isDeepStrictEqual } from 'node:util';
import { pause } from '@/lib/pause';
import type { Soak } from '../scripts/soak';
import { SEEDED_PROJECTS } from '../service/projects/seedIds';
import type { ThreadItem } from '../src/api/records/threads';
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
import { withSessionEnds } from './withSessionEnds';

const CHATS = 4;
const NEWEST = 8;
const MOST_ACTS = 40;

async function startApp(origin: string) {
  const app = withSessionEnds(await startClient(origin));
  const list: typeof import('./threadList') = require('./threadList');
  const changes: typeof import('../src/chat/menus/threadChanges') = require('../src/chat/menus/threadChanges');
  return { ...app, ...list, ...changes, hide: list.showThreads() };
}
type Device = { kept: LifeDevice; app: Awaited<ReturnType<typeof startApp>> };

async function startDevice(world: World, as?: LifeDevice): Promise<Device> {
  const { app, device } = await world.startApp(startApp, as);
  return { kept: device, app };
}

type Value = string | boolean | null;
/** The last value of each field by device. `maybe`: values of requests that have failed. */
type Wishes = { last: Map<string, Map<Device | null, Value>>; maybe: Map<string, Set<Value>> };
/**
 * Each name is both a field of `ThreadItem` and the end of a key in `Wishes`, such as `12 pinned`.
 */
const FIELDS = ['title', 'pinned', 'project_id'] as const;

function actsOf(
  world: World,
  devices: readonly Device[],
  { chats, wishes }: { chats: string[]; wishes: Wishes },
  random: Random,
): Acts {
  const threadOn = ({ app }: Device) => {
    // Other threads in the sidebar are left alone, as `wishes` only judges the chats of this
    // trial.
    const own = app.shown.threads.filter(({ id }) => chats.includes(String(id)));
    return own[random(own.length)];
  };
  /** Changes of one chat from one device follow each other. */
  const change =
    (
      field: string,
      value: () => Value,
      make: (device: Device, thread: ThreadItem, value: Value) => unknown,
    ) =>
    (device: Device) => {
      const thread = threadOn(device);
      if (!thread) return;
      const key = `${thread.id} ${field}`;
      const wanted = value();
      const { last, maybe } = wishes;
      // Both outcomes are handled, so the returned promise doesn't reject when a request fails,
      // and the story goes on.
      return Promise.resolve(make(device, thread, wanted)).then(
        () => last.set(key, (last.get(key) ?? new Map<Device | null, Value>()).set(device, wanted)),
        () => maybe.set(key, (maybe.get(key) ?? new Set<Value>()).add(wanted)),
      );
    };
  // Drops the promise, so that the next act can start while this change is still on its way.
  const beside = (act: (device: Device) => unknown) => (device: Device) => void act(device);
  const rename = change(
    'title',
    () => `name ${random(1_000_000)}`,
    ({ app }, thread, title) => app.renameThread(app.queryClient, thread, String(title), () => {}),
  );
  const pin = change(
    'pinned',
    () => random(2) === 1,
    ({ app }, thread, pinned) => app.setThreadPinned(app.queryClient, thread, pinned === true, () => {}),
  );
  // Draws no project or one of the first two seeded ones; null means that the chat is in no
  // project.
  const file = change(
    'project_id',
    () => [null, ...SEEDED_PROJECTS][random(3)] ?? null,
    ({ app }, thread, project) =>
      app.setThreadProject(app.queryClient, thread, project === null ? null : String(project)),
  );
  const acts: Record<string, (device: Device) => unknown> = {
    rename,
    'rename and go on': beside(rename),
    pin,
    'pin and go on': beside(pin),
    file,
    'file and go on': beside(file),
    async delete(device) {
      const thread = threadOn(device);
      if (!thread || random(2)) return;
      const { app } = device;
      const failed = await app.deleteThreads(app.queryClient, [thread]);
      // Noted only when the deletion succeeded. After a failed one the chat may be there or gone,
      // and `faultsOf` accepts both.
      if (!failed.length) wishes.last.set(`${thread.id} deleted`, new Map([[device, true]]));
    },
    async 'away for a moment'({ app }) {
      app.setAppPhase('background');
      await pause(random(300));
      app.setAppPhase('active');
    },
    async 'app restarted'(device) {
      device.app.setAppPhase('background');
      await pause(100);
      device.kept.dead = true;
      device.app.hide();
      device.app.leave();
      void device.app.session.clear().catch(() => {});
      // Fills the same object, as it is a member of `devices` and the key of its values in
      // `wishes.last`.
      Object.assign(device, await startDevice(world, device.kept));
      // The next act may need a thread from the list, which starts out empty in a newly loaded
      // app.
      await until(() => device.app.shown.threads.length);
    },
  };
  // The delays below are drawn once, when the acts are built, and stay the same for the trial.
  const trouble = troubleIn(world);
  const chat = { path: '/conversations/*' };
  return {
    ...byEach(devices, acts),
    ...Object.fromEntries([
      trouble('change cut', { ...chat, drop: true }),
      trouble('answer cut', { ...chat, drop: 1 }),
      trouble('change late', { ...chat, delayMs: random(1500) }),
      trouble('change refused', { ...chat, status: 503 }),
      trouble('list late', { path: '/threads', delayMs: random(1500) }),
      trouble('list unread', { path: '/threads', status: 500 }),
      trouble('projects late', { path: '/projects', delayMs: random(1500) }),
    ]),
    'somebody writes': () =>
      world.dev('say', { conversation: chats[random(chats.length)], text: 'And another thing' }),
    'feeds cut': () => world.dev('close-feeds'),
  };
}

/**
 * A pinned chat `7` named `a` in project `3` gives `7 a pinned in 3`, with `running` at the end
 * while it streams.
 */
const shownOf = ({ id, title, pinned, project_id, is_streaming }: ThreadItem) =>
  [id, title, pinned && 'pinned', project_id && `in ${project_id}`, is_streaming && 'running']
    .filter(Boolean)
    .join(' ');

async function faultsOf(devices: readonly Device[], chats: readonly string[], { last, maybe }: Wishes) {
  const [first] = devices;
  if (!first) return null;
  const { threads } = await first.app.api.getThreads(100);
  const { projects } = await first.app.api.listProjects();
  const saved = threads.map(shownOf);
  const counts = new Map(projects?.map(({ id, chat_count }) => [String(id), chat_count ?? 0]));
  const shown = devices.map(({ app }) => app.shown.threads.map(shownOf));
  // Compares in order, so a thread in the wrong place is a fault as well.
  const differs = shown.some((lines) => !isDeepStrictEqual(lines, saved));
  const wrongCounts = devices
    .filter(({ app }) => !isDeepStrictEqual(app.shown.chatsIn, counts))
    .map(({ app }) => app.shown.chatsIn);
  const unwanted = chats.flatMap((id) => {
    const thread = threads.find((one) => String(one.id) === id);
    // After a confirmed deletion only the absence of the chat counts; its other fields are no
    // longer looked at.
    if (last.has(`${id} deleted`)) return thread ? [`${id} is there again`] : [];
    if (!thread) return [];
    return FIELDS.flatMap((field) => {
      // If one device last set `name 5` and the other `name 9`, either may stand, while `name 7`
      // passes only if a request for it failed. A field without a confirmed value passes as it is.
      const wanted = [...(last.get(`${id} ${field}`)?.values() ?? [])];
      // A missing value becomes null, because `change` records null for no project.
      const now = thread[field] ?? null;
      const isWanted = !wanted.length || wanted.includes(now) || maybe.get(`${id} ${field}`)?.has(now);
      return isWanted ? [] : [`${id}: ${field} is ${now}, wanted ${wanted.join(' or ')}`];
    });
  });
  const isWrong = differs || wrongCounts.length || unwanted.length;
  // The report shows only the first eight lines of each list; the comparison above covers them
  // all.
  const newest = [saved, ...shown].map((lines) => lines.slice(0, NEWEST));
  return isWrong ? { unwanted, wrongCounts, counts, newest } : null;
}

const soak: Soak = {
  name: 'chats in the sidebar: named, pinned, filed and deleted on two devices',
  trials: 200,
  atOnce: 10,
  async trial(seed) {
    const random = randomNumbers(seed * 7919);
    const world = await startWorld();
    const devices = [await startDevice(world), await startDevice(world)];
    const chats: string[] = [];
    const wishes: Wishes = { last: new Map(), maybe: new Map() };
    try {
      for (let left = CHATS; left > 0; left -= 1) {
        const { id = '' } = (await devices[0]?.app.api.createConversation('')) ?? {};
        await world.dev('say', { conversation: id, text: 'Hello' });
        chats.push(id);
      }
      // Without this wait, early acts could find no chat of the trial to change.
      await until(() =>
        devices.every(({ app }) =>
          chats.every((id) => app.shown.threads.some((one) => String(one.id) === id)),
        ),
      );
      const acts = actsOf(world, devices, { chats, wishes }, random);
      // Plays 4 to 43 acts, as `random(40)` gives 0 to 39.
      const story = await playActs(world, acts, random, 4 + random(MOST_ACTS));
      await waitForRecovery(() => faultsOf(devices, chats, wishes), story);
    } finally {
      for (const { app } of devices) {
        app.hide();
        app.leave();
      }
      await world.close();
    }
  },
};

export default soak;
