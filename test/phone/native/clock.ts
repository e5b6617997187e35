import { guarded } from './faults';
import { hardware } from './given';

type Run = (...given: readonly unknown[]) => void;
type Timer = (run: Run, ms?: number, ...given: readonly unknown[]) => number;

const FRAME_MS = 16;
const { setTimeout, setInterval, clearTimeout } = hardware;

const begun = Date.now();
export const now = () => Date.now() - begun;

export const clock = {
  performance: { now },
  nativePerformanceNow: now,
  _getAnimationTimestamp: now,
  setTimeout: ((run, ms, ...given) =>
    setTimeout(
      guarded(() => run(...given)),
      ms,
    )) satisfies Timer,
  setInterval: ((run, ms, ...given) =>
    setInterval(
      guarded(() => run(...given)),
      ms,
    )) satisfies Timer,
  setImmediate: (run: Run, ...given: readonly unknown[]) =>
    setTimeout(
      guarded(() => run(...given)),
      0,
    ),
  requestAnimationFrame: (run: Run) =>
    setTimeout(
      guarded(() => run(now())),
      FRAME_MS,
    ),
  clearTimeout,
  clearInterval: clearTimeout,
  clearImmediate: clearTimeout,
  cancelAnimationFrame: clearTimeout,
};
