import { memoize } from '@/lib/memoize';

/** Coordinates are on a 24 × 24 grid. */
export type LineIconShape =
  | readonly ['path', { d: string }]
  | readonly ['circle', { cx: number; cy: number; r: number }]
  | readonly ['ellipse', { cx: number; cy: number; rx: number; ry: number }]
  | readonly ['rect', { x: number; y: number; width: number; height: number; rx?: number; ry?: number }]
  | readonly ['line', { x1: number; y1: number; x2: number; y2: number }]
  | readonly ['polyline', { points: string }]
  | readonly ['polygon', { points: string }];

export type LineIconDrawing = readonly LineIconShape[];

/**
 * `line`: outlines only. `solid`: outlines, filled. `knockout`: one solid shape, with the others cut out of
 * it.
 */
export type LineIconFill = 'line' | 'solid' | 'knockout';

/** In units of the grid. The result is 1.5 points wide at every icon size. */
export const lineStrokeWidth = (size: number) => 36 / Math.max(1, size);

/** Smallest size of the shape from which a knockout icon cuts the others. */
const BASE_EXTENT = 16;

function extentOf([kind, shape]: LineIconShape): number {
  if (kind === 'circle') return 2 * shape.r;
  if (kind === 'ellipse') return 2 * Math.max(shape.rx, shape.ry);
  if (kind === 'rect') return Math.max(shape.width, shape.height);
  return 0;
}

/** Index of the shape from which the others are cut. */
export const knockoutBase = (drawing: LineIconDrawing) =>
  Math.max(
    0,
    drawing.findIndex((shape) => extentOf(shape) >= BASE_EXTENT),
  );

/** Closed shapes are cut out of a knockout icon with their inside, open ones as lines. */
export function isClosedShape([kind, shape]: LineIconShape): boolean {
  if (kind === 'path') return /z\s*$/i.test(shape.d);
  return kind !== 'line' && kind !== 'polyline';
}

const cornerArc = (dx: number, dy: number) => `a${Math.abs(dx)} ${Math.abs(dy)} 0 0 1 ${dx} ${dy}`;

function pathOf([kind, shape]: LineIconShape): string {
  switch (kind) {
    case 'path':
      // Paths may begin with a relative command, which needs a starting point.
      return `M0 0${shape.d}`;
    case 'circle':
      return pathOf(['ellipse', { ...shape, rx: shape.r, ry: shape.r }]);
    case 'ellipse': {
      const { cx, cy, rx, ry } = shape;
      return `M${cx - rx} ${cy}a${rx} ${ry} 0 0 1 ${2 * rx} 0a${rx} ${ry} 0 0 1 ${-2 * rx} 0z`;
    }
    case 'rect': {
      const { x, y, width, height } = shape;
      const rx = shape.rx ?? shape.ry ?? 0;
      const ry = shape.ry ?? rx;
      const [across, down] = [width - 2 * rx, height - 2 * ry];
      const corners = [cornerArc(rx, ry), cornerArc(-rx, ry), cornerArc(-rx, -ry), cornerArc(rx, -ry)];
      return `M${x + rx} ${y}h${across}${corners[0]}v${down}${corners[1]}h${-across}${corners[2]}v${-down}${corners[3]}z`;
    }
    case 'line':
      return `M${shape.x1} ${shape.y1}L${shape.x2} ${shape.y2}`;
    case 'polyline':
      return `M${shape.points}`;
    case 'polygon':
      return `M${shape.points}z`;
  }
}

/** All shapes as one path, because five native elements take five times as long as one. */
export const outlineOf = memoize((drawing: LineIconDrawing) => drawing.map(pathOf).join(''));
