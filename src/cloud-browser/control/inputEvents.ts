import type { BrowserInputEvent } from '@/api/endpoints/devices/cloudBrowser';

export type { BrowserInputEvent } from '@/api/endpoints/devices/cloudBrowser';

/** HTTP requests include only one point of a drag per interval. */
export const DRAG_MOVE_MS = 32;

type Wheel = Extract<BrowserInputEvent, { t: 'wheel' }>;

function mergeWheel(last: Wheel, next: Wheel): Wheel | null {
  const isSameDirection =
    Math.sign(last.dx) === Math.sign(next.dx) && Math.sign(last.dy) === Math.sign(next.dy);
  if (last.x !== next.x || last.y !== next.y || !isSameDirection) return null;
  return { ...next, dx: last.dx + next.dx, dy: last.dy + next.dy };
}

/** Returns one event that does the same as both, or null. */
export function mergeInput(last: BrowserInputEvent | undefined, next: BrowserInputEvent) {
  if (last?.t === 'move' && next.t === 'move') return next;
  return last?.t === 'wheel' && next.t === 'wheel' ? mergeWheel(last, next) : null;
}

/** Whether the page would end up in the wrong state if the event were lost. */
export const changesPage = ({ t }: BrowserInputEvent): boolean => t !== 'move' && t !== 'wheel';

export type PagePoint = { readonly x: number; readonly y: number };

/** Where the mouse is with its button down after these events; null if the button is up. */
export const pressedPointAfter = (
  pressedAt: PagePoint | null,
  events: readonly BrowserInputEvent[],
): PagePoint | null =>
  events.reduce((at, event) => {
    if (event.t === 'down' || (event.t === 'move' && at)) return { x: event.x, y: event.y };
    return event.t === 'up' || event.t === 'click' ? null : at;
  }, pressedAt);

/**
 * Draggable areas of the page, such as sliders. Each is [left, top, width, height]; incomplete ones are
 * ignored.
 */
type DragAreas = readonly (readonly number[])[];

export const isOnDragArea = (areas: DragAreas, { x, y }: PagePoint): boolean =>
  areas.some(
    ([left = Number.NaN, top = 0, width = 0, height = Number.NaN]) =>
      x >= left && x <= left + width && y >= top && y <= top + height,
  );

/** A touch at (x, y) that has moved by (dx, dy), in pixels of the page. */
type Gesture = {
  readonly areas?: DragAreas | null;
  readonly x: number;
  readonly y: number;
  readonly dx: number;
  readonly dy: number;
  readonly touches?: number;
};

/** Whether one finger drags something on the page instead of scrolling. Outside `areas`, sideways moves drag. */
export function touchStartsDrag({ areas, x, y, dx, dy, touches = 1 }: Gesture): boolean {
  if (touches > 1) return false;
  return isOnDragArea(areas ?? [], { x, y }) || Math.abs(dx) > Math.abs(dy);
}
