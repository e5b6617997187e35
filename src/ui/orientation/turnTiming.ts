import { clamp } from '@/lib/clamp';
import type { ScreenOrientation } from '@/platform/screen/screenOrientation';

/** Duration of a page transition. */
export const PAGE_SETTLE_MS = 700;
/** Time after a request to turn the screen until the app checks whether it has turned. */
export const CONFIRM_MS = 800;
export const CONFIRM_TRIES = 3;

type Size = { width: number; height: number };

/**
 * How long a new page waits before it turns the screen. Only needed if the device turns the screen as a page
 * transition (`asTransition`), which would collide with the page's own.
 */
export const settleDelay = (arrivedAt: number, now: number, asTransition: boolean) =>
  asTransition ? clamp(arrivedAt + PAGE_SETTLE_MS - now, 0, PAGE_SETTLE_MS) : 0;

export const isSideways = ({ width, height }: Size) => width > height;

/** Whether the device has ignored a request to turn the screen. `size` is the window's. */
export function turnMissed(requested: ScreenOrientation, size: Size): boolean {
  if (requested === 'landscape') return size.height > size.width;
  return requested === 'portrait' && isSideways(size);
}
