import { within } from '@/lib/within';
/** From the ends of the track to the middle of the first and the last stop. */
export const EDGE = 26;
export const TRACK_HEIGHT = 52;

const usable = (width: number) => Math.max(0, width - 2 * EDGE);

/** From the left end of the track to the middle of a stop. */
export const stopCentre = (index: number, count: number, width: number) =>
  EDGE + (usable(width) * index) / Math.max(1, count - 1);

/** The stop under a touch. */
export function stopAt(x: number, count: number, width: number): number {
  const share = (x - EDGE) / Math.max(1, width - 2 * EDGE);
  return Math.round(within(share, 0, 1) * (count - 1));
}

/** Too narrow, or with nothing to choose, the slider takes no touch. */
export const takesTouch = (count: number, width: number) => count >= 2 && width > 2 * EDGE;
