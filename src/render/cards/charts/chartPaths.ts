const FULL_TURN = Math.PI * 2;
const MIN_SPAN = 1e-9;

const point = (x: number, y: number) => `${x.toFixed(2)},${y.toFixed(2)}`;

/** SVG path of a line through the values, which are spread evenly over the width. */
export function structuredLinePath(
  values: readonly number[],
  width: number,
  height: number,
  inset = 12,
  range?: { min?: number; max?: number },
): string {
  if (values.length < 2 || !values.every(Number.isFinite)) return '';
  if (width <= inset * 2 || height <= inset * 2) return '';
  const finiteOr = (limit: number | undefined, fallback: number) =>
    limit !== undefined && Number.isFinite(limit) ? limit : fallback;
  const low = finiteOr(range?.min, Math.min(...values));
  const high = finiteOr(range?.max, Math.max(...values));
  const span = Math.max(high - low, Math.abs(high) * MIN_SPAN, MIN_SPAN);
  const points = values.map((value, index) =>
    point(
      inset + (index / (values.length - 1)) * (width - inset * 2),
      height - inset - ((value - low) / span) * (height - inset * 2),
    ),
  );
  return `M${points.join(' L')}`;
}

/**
 * SVG path of a pie slice, or of a ring segment when `inner` is above 0. Angles grow clockwise from three
 * o'clock.
 */
export function pieSlicePath(
  x: number,
  y: number,
  radius: number,
  start: number,
  end: number,
  inner = 0,
): string {
  if (![x, y, radius, start, end, inner].every(Number.isFinite)) return '';
  // An SVG arc that ends where it starts draws nothing, so a full circle keeps a tiny gap.
  const sweep = Math.min(end - start, FULL_TURN - 1e-6);
  if (radius <= 0 || sweep <= 0 || inner < 0 || inner >= radius) return '';

  const pointAt = (angle: number, distance: number) =>
    point(x + Math.cos(angle) * distance, y + Math.sin(angle) * distance);
  const largeArcFlag = sweep > Math.PI ? 1 : 0;
  const arc = (distance: number, clockwise: 0 | 1, to: string) =>
    `A${point(distance, distance)} 0 ${largeArcFlag},${clockwise} ${to}`;
  const last = start + sweep;
  const outside = arc(radius, 1, pointAt(last, radius));
  return inner === 0
    ? `M${point(x, y)} L${pointAt(start, radius)} ${outside} Z`
    : `M${pointAt(start, radius)} ${outside} L${pointAt(last, inner)} ${arc(inner, 0, pointAt(start, inner))} Z`;
}
