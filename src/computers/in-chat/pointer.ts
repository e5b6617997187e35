import type { EventOf } from '@/conversations/reply/streamEvents';

type Point = { readonly x: number; readonly y: number };
type PointerAction = Pick<EventOf<'computer_frame'>, 'action' | 'x' | 'y' | 'x2' | 'y2'>;

const POINTER_ACTIONS: readonly unknown[] = ['click', 'double_click', 'right_click', 'move', 'drag'];

const pointOf = (x: unknown, y: unknown): Point | null =>
  typeof x === 'number' && typeof y === 'number' && Number.isFinite(x + y) ? { x, y } : null;

/** Returns where a click or drag started, in pixels of the screenshot. */
export const pointerStart = ({ action, x, y }: PointerAction) =>
  POINTER_ACTIONS.includes(action) ? pointOf(x, y) : null;

export const dragEnd = ({ action, x2, y2 }: PointerAction) => (action === 'drag' ? pointOf(x2, y2) : null);

export const pointerEnd = (action: PointerAction) => dragEnd(action) ?? pointerStart(action);
