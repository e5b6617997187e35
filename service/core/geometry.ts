/**
 * Boxes count their edges as inside, and limiting a value lets the upper bound win if the bounds
 * cross.
 */
export type Point = { readonly x: number; readonly y: number };
export type Size = { readonly width: number; readonly height: number };
export type Area = Point & Size;

export const isIn = ({ x, y }: Point, area: Area) =>
  x >= area.x && x <= area.x + area.width && y >= area.y && y <= area.y + area.height;

export const within = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));
