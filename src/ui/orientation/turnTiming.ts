import type { ScreenOrientation } from '@/platform/screen/screenOrientation';

/** Time a page needs to settle after arriving. */
export const PAGE_SETTLE_MS = 700;
/** Least time given to a turn that was seen. */
export const TURN_MIN_MS = 400;
/** Time after which a turn counts as over in any case. */
export const TURN_TIMEOUT_MS = 1200;
/** Wait before checking that a requested turn happened. */
export const CONFIRM_MS = 800;
export const CONFIRM_TRIES = 3;

type Size = { width: number; height: number };

/** How long a page that arrived at `arrivedAt` waits before it may ask for a turn. */
export const settleDelay = (arrivedAt: number, now: number, asTransition: boolean) =>
  asTransition ? Math.min(PAGE_SETTLE_MS, Math.max(0, PAGE_SETTLE_MS - (now - arrivedAt))) : 0;

export const isSideways = ({ width, height }: Size) => width > height;

/** True while the window still lies the other way than wanted. */
export function turnMissed(wanted: ScreenOrientation, size: Size): boolean {
  if (wanted === 'landscape') return size.height > size.width;
  return wanted === 'portrait' && isSideways(size);
}

export function turnOver(startedAt: number, now: number, seen: boolean, settled = false): boolean {
  const elapsed = now - startedAt;
  return (
    elapsed >= TURN_TIMEOUT_MS || (seen && elapsed >= TURN_MIN_MS) || (settled && elapsed >= PAGE_SETTLE_MS)
  );
}

/** The system numbers the orientations: 1 and 2 are the upright ones. */
export const isUpright = (orientation: number) => orientation === 1 || orientation === 2;
