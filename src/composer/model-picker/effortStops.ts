import { clamp } from '@/lib/clamp';
/** The distance from each end of the track to the nearest stop. */
export const EDGE = 26;
export const TRACK_HEIGHT = 52;

const usable = (width: number) => Math.max(0, width - 2 * EDGE);

export const stopCentre = (index: number, count: number, width: number) =>
  EDGE + (usable(width) * index) / Math.max(1, count - 1);

export function stopAt(x: number, count: number, width: number): number {
  const share = (x - EDGE) / Math.max(1, width - 2 * EDGE);
  return Math.round(clamp(share, 0, 1) * (count - 1));
}

export const takesTouch = (count: number, width: number) => count >= 2 && width > 2 * EDGE;
