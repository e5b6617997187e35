import type { BrowserInputEvent } from '@/api/endpoints/devices/cloudBrowser';

export type { BrowserInputEvent } from '@/api/endpoints/devices/cloudBrowser';

/** While something is dragged, a request takes along one place of the way for each stretch of so long. */
export const DRAG_MOVE_MS = 32;

type Wheel = Extract<BrowserInputEvent, { t: 'wheel' }>;

/** Two turns of the wheel in one; null when they are at different places or go different ways. */
function turnedOn(last: Wheel, next: Wheel): Wheel | null {
  const isSameWay = Math.sign(last.dx) === Math.sign(next.dx) && Math.sign(last.dy) === Math.sign(next.dy);
  if (last.x !== next.x || last.y !== next.y || !isSameWay) return null;
  return { ...next, dx: last.dx + next.dx, dy: last.dy + next.dy };
}

/** What two events come to as one; null when the page has to get both. */
export function joinedInput(last: BrowserInputEvent | undefined, next: BrowserInputEvent) {
  if (last?.t === 'move' && next.t === 'move') return next;
  return last?.t === 'wheel' && next.t === 'wheel' ? turnedOn(last, next) : null;
}

/** Lost, these leave the page other than the user thinks. A turn of the wheel and a hovering pointer don't. */
export const hasEffect = ({ t }: BrowserInputEvent): boolean => t !== 'move' && t !== 'wheel';

export type PagePoint = { readonly x: number; readonly y: number };

/** Where the button is down once these have arrived; null while it is up. */
export const heldAfter = (held: PagePoint | null, events: readonly BrowserInputEvent[]): PagePoint | null =>
  events.reduce((at, event) => {
    if (event.t === 'down' || (event.t === 'move' && at)) return { x: event.x, y: event.y };
    return event.t === 'up' || event.t === 'click' ? null : at;
  }, held);

type Gesture = {
  /** Places of the page where a touch takes hold of something: left, top, width and height. */
  readonly areas?: readonly (readonly number[])[] | null;
  readonly x: number;
  readonly y: number;
  readonly dx: number;
  readonly dy: number;
  readonly touches?: number;
};

/** Whether a finger drags what lies under it, and doesn't scroll. */
export function touchStartsDrag({ areas, x, y, dx, dy, touches = 1 }: Gesture): boolean {
  if (touches > 1) return false;
  const isInside = ([left = Number.NaN, top = 0, width = 0, height = Number.NaN]: readonly number[]) =>
    x >= left && x <= left + width && y >= top && y <= top + height;
  return areas?.some(isInside) || Math.abs(dx) > Math.abs(dy);
}
