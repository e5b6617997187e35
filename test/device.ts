/**
 * What the doubles of storage have in common: everything stored outlives the app, and the app can die at
 * any step. A test that lets it die makes the modules anew (`jest.resetModules`) and calls `startAgain`.
 */

type Device = {
  kept: Map<string, unknown>;
  stepsUntilCrash: number | null;
  dead: boolean;
  refuses: ((target: string) => boolean) | null;
};

const isDevice = (value: unknown): value is Device => typeof value === 'object' && value !== null;

/** Not of this module, which a restart makes anew. */
function device(): Device {
  const known: unknown = Reflect.get(globalThis, 'testedDevice');
  if (isDevice(known)) return known;
  const made: Device = { kept: new Map(), stepsUntilCrash: null, dead: false, refuses: null };
  Reflect.set(globalThis, 'testedDevice', made);
  return made;
}

/**
 * Modules loaded from now on are on a device of their own: an empty one, or one as it stands at this moment. What is
 * loaded already goes on with what it has, as a process does that is being killed.
 */
export function changeDevice(as?: ReturnType<typeof device>): ReturnType<typeof device> {
  const tables = [...(as?.kept ?? [])].map(([name, table]) => {
    return [name, table instanceof Map ? new Map(table) : table] as const;
  });
  const made: Device = { kept: new Map(tables), stepsUntilCrash: null, dead: false, refuses: null };
  Reflect.set(globalThis, 'testedDevice', made);
  return made;
}

/** A table that outlives the app. */
export function keptTable<Value>(name: string): Map<string, Value> {
  const { kept } = device();
  const table = kept.get(name) ?? new Map<string, Value>();
  kept.set(name, table);
  return table as Map<string, Value>;
}

/** The app dies during the step of storage that comes after `steps` more: half done, and nothing after it. */
export function crashAfterSteps(steps: number) {
  device().stepsUntilCrash = steps;
}

export const hasCrashed = () => device().dead;

export function startAgain() {
  Object.assign(device(), { dead: false, stepsUntilCrash: null });
}

/** Storage that is full or broken: writes to these keys or addresses fail, files half written. */
export function refuseWrites(refuses: ((target: string) => boolean) | null) {
  device().refuses = refuses;
}

function assertAlive() {
  if (device().dead) throw new Error('The app has crashed');
}

export async function readStep<T>(read: () => T): Promise<T> {
  await null;
  assertAlive();
  return read();
}

export async function writeStep(target: string, write: { whole: () => void; half?: () => void }) {
  await null;
  assertAlive();
  const state = device();
  if (state.refuses?.(target)) {
    write.half?.();
    throw new Error(`No space left on device: ${target}`);
  }
  if (state.stepsUntilCrash === 0) {
    state.dead = true;
    write.half?.();
    assertAlive();
  }
  if (state.stepsUntilCrash !== null) state.stepsUntilCrash -= 1;
  write.whole();
}
