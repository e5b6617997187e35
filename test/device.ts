/**
 * Shared by the storage doubles: what is stored outlives the app, and the app can crash at any write. After a
 * crash, a test loads the modules again (`jest.resetModules`) and calls `startAgain`.
 */

type Device = {
  kept: Map<string, unknown>;
  stepsUntilCrash: number | null;
  dead: boolean;
  refuses: ((target: string) => boolean) | null;
};

const isDevice = (value: unknown): value is Device => typeof value === 'object' && value !== null;

/** Kept on the global object, since a restart loads this module again. */
function device(): Device {
  const known: unknown = Reflect.get(globalThis, 'testedDevice');
  if (isDevice(known)) return known;
  const made: Device = { kept: new Map(), stepsUntilCrash: null, dead: false, refuses: null };
  Reflect.set(globalThis, 'testedDevice', made);
  return made;
}

/**
 * Modules loaded from now on run on another device: an empty one, or a copy of `as`. Modules loaded before
 * keep the old device, like a process that is being killed.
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

/** After `steps` more writes to storage, the app crashes in the middle of the next one. */
export function crashAfterSteps(steps: number) {
  device().stepsUntilCrash = steps;
}

export const hasCrashed = () => device().dead;

export function startAgain() {
  Object.assign(device(), { dead: false, stepsUntilCrash: null });
}

/** Plays a full or broken storage: writes to matching keys or paths fail, and files are left half written. */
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
