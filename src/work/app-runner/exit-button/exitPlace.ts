import { clamp } from '@/lib/clamp';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';

// Sizes and distances are in points.
export const EXIT_BUTTON_SIZE = 48;
export const EXIT_EDGE_MARGIN = 6;
export const EXIT_SNAP_DISTANCE = 24;
export const EXIT_DRAG_SLOP = 6;
export const EXIT_IDLE_OPACITY = 0.55;

/** Where the button stays: at the right or left edge, from 0 (top) to 1 (bottom). */
export type ExitRest = { readonly right: boolean; readonly down: number };
export type ExitRests = { readonly portrait: ExitRest; readonly landscape: ExitRest };

export const EXIT_REST_DEFAULT: ExitRest = { right: true, down: 0 };

/** Where the button's top left corner may be. `middle` is the middle of the screen. */
export type ExitLimits = {
  readonly minX: number;
  readonly maxX: number;
  readonly minY: number;
  readonly maxY: number;
  readonly middle: number;
};
export type Point = { readonly x: number; readonly y: number };
type Edges = { readonly top: number; readonly right: number; readonly bottom: number; readonly left: number };

export function exitLimits(
  { w, h }: { w: number; h: number },
  { top, right, bottom, left }: Edges,
  size: number,
  margin: number,
): ExitLimits {
  const minX = left + margin;
  const minY = top + margin;
  return {
    minX,
    minY,
    maxX: Math.max(minX, w - right - margin - size),
    maxY: Math.max(minY, h - bottom - margin - size),
    middle: w / 2,
  };
}

export const withinLimits = ({ x, y }: Point, { minX, maxX, minY, maxY }: ExitLimits): Point => ({
  x: clamp(x, minX, maxX),
  y: clamp(y, minY, maxY),
});

export function exitPoint({ right, down }: ExitRest, { minX, maxX, minY, maxY }: ExitLimits): Point {
  const fraction = Number.isFinite(down) ? clamp(down, 0, 1) : 0;
  return { x: right ? maxX : minX, y: minY + fraction * (maxY - minY) };
}

/** The place at which a button dropped at `point` stays. Near the top or bottom, it snaps to the corner. */
export function exitRestAt(point: Point, limits: ExitLimits, size: number): ExitRest {
  const { minY, maxY, middle } = limits;
  const height = maxY - minY;
  const distance = withinLimits(point, limits).y - minY;
  const right = point.x + size / 2 >= middle;
  if (distance <= EXIT_SNAP_DISTANCE) return { right, down: 0 };
  return { right, down: height - distance <= EXIT_SNAP_DISTANCE ? 1 : distance / height };
}

function readRest(value: unknown): ExitRest {
  const { right, down } = isRecord(value) ? value : {};
  const isRest = typeof right === 'boolean' && typeof down === 'number' && Number.isFinite(down);
  return isRest ? { right, down: clamp(down, 0, 1) } : EXIT_REST_DEFAULT;
}

export function exitRestsFrom(stored: string | null): ExitRests {
  const value = parseJson(stored ?? '');
  const { portrait, landscape } = isRecord(value) ? value : {};
  return { portrait: readRest(portrait), landscape: readRest(landscape) };
}
