/** Shapes on a grid of 24 by 24, drawn in their order. */
export type LineIconShape =
  | readonly ['path', { d: string }]
  | readonly ['circle', { cx: number; cy: number; r: number }]
  | readonly ['ellipse', { cx: number; cy: number; rx: number; ry: number }]
  | readonly ['rect', { x: number; y: number; width: number; height: number; rx?: number; ry?: number }]
  | readonly ['line', { x1: number; y1: number; x2: number; y2: number }]
  | readonly ['polyline', { points: string }]
  | readonly ['polygon', { points: string }];

export type LineIconDrawing = readonly LineIconShape[];

/** An outline; outline and inside; or a solid base with the other shapes cut out of it. */
export type LineIconFill = 'line' | 'solid' | 'knockout';

/** In units of the grid, so that the stroke shows 1.5 points wide at every size. */
export const lineStrokeWidth = (size: number) => 36 / Math.max(1, size);

const BASE_EXTENT = 16;

function extentOf([kind, shape]: LineIconShape): number {
  if (kind === 'circle') return 2 * shape.r;
  if (kind === 'ellipse') return 2 * Math.max(shape.rx, shape.ry);
  if (kind === 'rect') return Math.max(shape.width, shape.height);
  return 0;
}

/** Which shape the others are cut out of. */
export const knockoutBase = (drawing: LineIconDrawing) =>
  Math.max(
    0,
    drawing.findIndex((shape) => extentOf(shape) >= BASE_EXTENT),
  );

/** Whether a shape has an inside, which a knockout cuts out with it. */
export function isClosedShape([kind, shape]: LineIconShape): boolean {
  if (kind === 'path') return /z\s*$/i.test(shape.d);
  return kind !== 'line' && kind !== 'polyline';
}
