import type { ScreenOrientation } from '@/platform/screen/screenOrientation';

export const PAGE_SETTLE_MS = 700;
export const CONFIRM_MS = 800;
export const CONFIRM_TRIES = 3;

type Size = { width: number; height: number };

export const settleDelay = (arrivedAt: number, now: number, asTransition: boolean) =>
  asTransition ? Math.min(PAGE_SETTLE_MS, Math.max(0, PAGE_SETTLE_MS - (now - arrivedAt))) : 0;

export const isSideways = ({ width, height }: Size) => width > height;

export function turnMissed(requested: ScreenOrientation, size: Size): boolean {
  if (requested === 'landscape') return size.height > size.width;
  return requested === 'portrait' && isSideways(size);
}
