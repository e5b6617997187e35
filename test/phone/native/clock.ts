import { guarded } from './faults';
import { hardware } from './given';

type Run = (...given: readonly unknown[]) => void;
type Timer = (run: Run, ms?: number, ...given: readonly unknown[]) => number;

const FRAME_MS = 16;
const { setTimeout, setInterval, clearTimeout } = hardware;

let isAway = false;
const held = new Map<number, () => void>();

/** Android stops the app's timers in the background. They fire once the app is back. */
export function leaveOrReturn(leaves: boolean) {
  isAway = leaves;
  if (isAway) return;
  const late = [...held.values()];
  held.clear();
  for (const run of late) run();
}

function timer(start: (run: () => void, ms?: number) => number, run: () => void, ms?: number): number {
  const step = guarded(run);
  const id = start(() => (isAway ? held.set(id, step) : step()), ms);
  return id;
}
const stop = (id?: number) => {
  if (id !== undefined) held.delete(id);
  clearTimeout(id);
};

const begun = Date.now();
export const now = () => Date.now() - begun;

export const clock = {
  performance: { now },
  nativePerformanceNow: now,
  _getAnimationTimestamp: now,
  setTimeout: ((run, ms, ...given) => timer(setTimeout, () => run(...given), ms)) satisfies Timer,
  setInterval: ((run, ms, ...given) => timer(setInterval, () => run(...given), ms)) satisfies Timer,
  setImmediate: (run: Run, ...given: readonly unknown[]) =>
    setTimeout(
      guarded(() => run(...given)),
      0,
    ),
  requestAnimationFrame: (run: Run) => timer(setTimeout, () => run(now()), FRAME_MS),
  clearTimeout: stop,
  clearInterval: stop,
  clearImmediate: clearTimeout,
  cancelAnimationFrame: stop,
};
