/** First scaled around the centre, then moved by `x` and `y` points. */
type Zoom = { scale: number; x: number; y: number };
export type Size = { width: number; height: number };
type Point = { x: number; y: number };

const MAX_SCALE = 4;
/** Android ends apps that draw a picture of more than 100 MB, and one pixel takes 4 bytes. */
const MAX_DECODED_PIXELS = 24_000_000;
const DOUBLE_TAP_SCALE = 2.5;
/** Smaller changes don't count as zoom, because fingers always move a little. */
const MIN_ZOOMED_SCALE = 1.05;

export const NOT_ZOOMED: Zoom = { scale: 1, x: 0, y: 0 };

export function isZoomed({ scale }: Zoom): boolean {
  'worklet';
  return scale > MIN_ZOOMED_SCALE;
}

function clampAround(value: number, limit: number): number {
  'worklet';
  return Math.min(limit, Math.max(-limit, value));
}

function withinEdges({ scale, x, y }: Zoom, { width, height }: Size): Zoom {
  'worklet';
  const overhang = (scale - 1) / 2;
  return { scale, x: clampAround(x, width * overhang), y: clampAround(y, height * overhang) };
}

/** The part of the picture that was under the fingers at `from` is now under them at `to`. */
export function pinched(start: Zoom, from: Point, to: Point, factor: number, size: Size): Zoom {
  'worklet';
  const scale = Math.min(MAX_SCALE, Math.max(1, start.scale * factor));
  const ratio = scale / start.scale;
  const moved = (now: number, then: number, length: number, offset: number) =>
    now - length / 2 - (then - length / 2 - offset) * ratio;
  const x = moved(to.x, from.x, size.width, start.x);
  const y = moved(to.y, from.y, size.height, start.y);
  return withinEdges({ scale, x, y }, size);
}

export function dragged(start: Zoom, by: Point, size: Size): Zoom {
  'worklet';
  return isZoomed(start) ? withinEdges({ ...start, x: start.x + by.x, y: start.y + by.y }, size) : start;
}

export function doubleTapped(zoom: Zoom, at: Point, size: Size): Zoom {
  'worklet';
  return isZoomed(zoom) ? NOT_ZOOMED : pinched(NOT_ZOOMED, at, at, DOUBLE_TAP_SCALE, size);
}

/**
 * How much larger than the screen a picture can be decoded, to be sharp when enlarged. `width` and `height`
 * are in pixels.
 */
export const maxSharpScale = ({ width, height }: Size): number =>
  Math.max(1, Math.min(MAX_SCALE, Math.sqrt(MAX_DECODED_PIXELS / (width * height))));
