/*
 * Converts between the index of a stop and its x position on a track, keeping an inset free at
 * both ends.
 */
import { clamp } from '@/lib/clamp';

/** The distance from each end of the track to the nearest stop. */
export const TRACK_INSET = 26;
export const TRACK_HEIGHT = 52;

const usableWidth = (width: number) => Math.max(0, width - 2 * TRACK_INSET);

export const stopCentre = (index: number, count: number, width: number) =>
  TRACK_INSET + (usableWidth(width) * index) / Math.max(1, count - 1);

export function stopAt(x: number, count: number, width: number): number {
  // With 5 stops and a width of 252, x = 126 gives 100 / 200 = 0.5, so stop 2.
  const fraction = (x - TRACK_INSET) / Math.max(1, usableWidth(width));
  return Math.round(clamp(fraction, 0, 1) * (count - 1));
}

export const acceptsTouches = (count: number, width: number) => count >= 2 && width > 2 * TRACK_INSET;
