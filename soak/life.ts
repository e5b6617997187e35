import { inspect } from 'node:util';
import { pause } from '@/lib/pause';
import { createQueue } from '@/lib/queue';
import { changeDevice } from '../test/device';
import type { randomNumbers } from '../test/randomNumbers';
import { type SoakService, startSoakService } from './soakService';

const LOOK_MS = 250;
const LONGEST_PAUSE_MS = 200;

export type Random = ReturnType<typeof randomNumbers>;
export type LifeDevice = ReturnType<typeof changeDevice>;

/** Modules are loaded for one app at a time. */
const runInTurn = createQueue();

export async function startWorld(charactersPerSecond = 6000) {
  const service: SoakService = await runInTurn(() => startSoakService(charactersPerSecond));
  return {
    ...service,
    /** Starts an app on a new device, or on one that an earlier app has used. */
    startApp: <App>(start: (origin: string) => Promise<App>, as?: LifeDevice) =>
      runInTurn(async () => {
        service.use();
        const device = changeDevice(as);
        const app = await start(service.international);
        require('./readsLikePhone');
        return { device, app };
      }),
  };
}
export type World = Awaited<ReturnType<typeof startWorld>>;

/** The possible acts by name. The next act waits only for the promise that an act returns. */
export type Acts = Readonly<Record<string, () => unknown>>;

export const byEach = <Who>(
  everybody: readonly Who[],
  acts: Readonly<Record<string, (who: Who) => unknown>>,
): Acts =>
  Object.fromEntries(
    Object.entries(acts).flatMap(([name, act]) =>
      everybody.map((who, place) => [`${name} (${place})`, () => act(who)]),
    ),
  );

/** The next matching request meets this fault. */
export const troubleIn = (world: World) => (name: string, fault: object) =>
  [name, () => world.dev('fail', fault)] as const;

/** Plays `count` random acts and returns their names. Afterwards the network works again. */
export async function playActs(world: World, acts: Acts, random: Random, count: number): Promise<string[]> {
  const all = Object.entries(acts);
  const story: string[] = [];
  for (let left = count; left > 0; left -= 1) {
    const [name, act] = all[random(all.length)] ?? [];
    story.push(name ?? '');
    await act?.();
    await pause(random(LONGEST_PAUSE_MS));
  }
  await world.dev('calm');
  return story;
}

/** Waits until no fault is left: whatever is wrong has to recover by itself. */
export async function waitForRecovery(
  faults: () => Promise<unknown>,
  story: readonly string[],
  withinMs = 60_000,
): Promise<void> {
  const end = performance.now() + withinMs;
  for (;;) {
    const found = await faults().catch(String);
    if (!found) return;
    if (performance.now() > end) {
      throw new Error(`${story.join(', ')}: ${inspect(found, { depth: 6, maxArrayLength: 200 })}`);
    }
    await pause(LOOK_MS);
  }
}
