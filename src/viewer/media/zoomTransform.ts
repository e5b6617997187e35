/** First scaled around the centre, then moved by `x` and `y` points. */
type Zoom = { scale: number; x: number; y: number };
export type Size = { width: number; height: number };
type Point = { x: number; y: number };

const LARGEST = 4;
/** Android ends apps that draw a picture of more than 100 MB, and one pixel takes 4 bytes. */
const MOST_PIXELS = 24_000_000;
const DOUBLE_TAP = 2.5;
/** Smaller changes don't count as zoom, because fingers always move a little. */
const ZOOMED = 1.05;

export const AT_REST: Zoom = { scale: 1, x: 0, y: 0 };

export function isZoomed({ scale }: Zoom): boolean {
  'worklet';
  return scale > ZOOMED;
}

function within(value: number, limit: number): number {
  'worklet';
  return Math.min(limit, Math.max(-limit, value));
}

function limited({ scale, x, y }: Zoom, { width, height }: Size): Zoom {
  'worklet';
  const grown = (scale - 1) / 2;
  return { scale, x: within(x, width * grown), y: within(y, height * grown) };
}

export function pinched(start: Zoom, from: Point, to: Point, factor: number, size: Size): Zoom {
  'worklet';
  const scale = Math.min(LARGEST, Math.max(1, start.scale * factor));
  const ratio = scale / start.scale;
  const moved = (now: number, then: number, length: number, offset: number) =>
    now - length / 2 - (then - length / 2 - offset) * ratio;
  const x = moved(to.x, from.x, size.width, start.x);
  const y = moved(to.y, from.y, size.height, start.y);
  return limited({ scale, x, y }, size);
}

export function dragged(start: Zoom, by: Point, size: Size): Zoom {
  'worklet';
  return isZoomed(start) ? limited({ ...start, x: start.x + by.x, y: start.y + by.y }, size) : start;
}

export function doubleTapped(zoom: Zoom, at: Point, size: Size): Zoom {
  'worklet';
  return isZoomed(zoom) ? AT_REST : pinched(AT_REST, at, at, DOUBLE_TAP, size);
}

/**
 * How much larger than the screen a picture can be decoded, to be sharp when enlarged. `width` and `height`
 * are in pixels.
 */
export const detailFor = ({ width, height }: Size): number =>
  Math.max(1, Math.min(LARGEST, Math.sqrt(MOST_PIXELS / (width * height))));
