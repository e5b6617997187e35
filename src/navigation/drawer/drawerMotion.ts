import { clamp } from '@/lib/clamp';

const MAX_WIDTH = 340;
const WINDOW_SHARE = 0.82;
/** A faster drag opens or closes the drawer wherever it ends, in points per second. */
const FLING_VELOCITY = 400;
/** A slow drag opens the drawer if more than this part is visible. */
const OPEN_FRACTION = 0.42;
/** In drawer widths per second. */
const MAX_START_VELOCITY = 4;

export type Motion =
  | { kind: 'timing'; duration: number; easing: 'out' | 'in' }
  /** Velocity in drawer widths per second. */
  | { kind: 'spring'; velocity: number };

export const OPENING: Motion = { kind: 'timing', duration: 240, easing: 'out' };
export const CLOSING: Motion = { kind: 'timing', duration: 200, easing: 'in' };

export const SETTLE_SPRING = { damping: 26, stiffness: 240, mass: 0.9 };

/** After this many milliseconds, an animation counts as ended even if it hasn't reported its end. */
export const latestEnd = (motion: Motion) => (motion.kind === 'spring' ? 1000 : motion.duration + 600);

export const widthOfDrawer = (windowWidth: number) =>
  Math.round(Math.min(MAX_WIDTH, windowWidth * WINDOW_SHARE));

export const clampPosition = (position: number) => (Number.isFinite(position) ? clamp(position, 0, 1) : 0);

export function opensAfterDrag(position: number, velocity: number): boolean {
  if (velocity > FLING_VELOCITY) return true;
  if (velocity < -FLING_VELOCITY) return false;
  return position > OPEN_FRACTION;
}

export function springTowards(target: 0 | 1, velocity: number, width: number): Motion {
  const widthsPerSecond = Number.isFinite(velocity) ? velocity / width : 0;
  const towards = target === 1 ? Math.max(0, widthsPerSecond) : Math.min(0, widthsPerSecond);
  return { kind: 'spring', velocity: clamp(towards, -MAX_START_VELOCITY, MAX_START_VELOCITY) };
}
