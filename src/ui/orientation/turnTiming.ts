import type { ScreenOrientation } from '@/platform/screen/screenOrientation';

/** Time a page needs to settle after arriving. */
export const PAGE_SETTLE_MS = 700;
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
