export type Point = { readonly x: number; readonly y: number };
export type Size = { readonly width: number; readonly height: number };

/** A point on the picture as a share of its width and height, and the size of the picture that the user saw. */
type Place = { readonly point: Point; readonly size: Size };
/** Id of the ring that marks a touch until the computer has applied it. */
type Marked = { readonly mark: number };

export type ClickAction = 'click' | 'double_click' | 'right_click';

export type DeviceControlOp =
  | ({ readonly kind: 'click'; readonly action: ClickAction } & Place & Marked)
  | ({ readonly kind: 'drag'; readonly from: Point; readonly to: Point; readonly size: Size } & Marked)
  /** The mouse button goes down, drags, and comes up. */
  | ({ readonly kind: 'press' | 'move' | 'lift' } & Place)
  /** Wheel steps at a point; without a point, where the pointer already is. */
  | ({ readonly kind: 'scroll'; readonly dx: number; readonly dy: number } & Partial<Place>)
  | { readonly kind: 'type'; readonly text: string }
  | { readonly kind: 'key'; readonly keys: 'Backspace' | 'Enter' };

type Queue = readonly DeviceControlOp[];

/** Doesn't count the input that is being sent. */
export const MAX_QUEUE = 40;
const MAX_WHEEL_STEPS = 30;
const MOST_LETTERS = 2000;

const wholeSteps = (steps: number) =>
  Math.max(-MAX_WHEEL_STEPS, Math.min(MAX_WHEEL_STEPS, Math.trunc(steps)));

const lengthOf = (text: string) => [...text].length;

/** Merges two inputs into one; null when both must be sent. */
function merged(last: DeviceControlOp, next: DeviceControlOp): DeviceControlOp | null {
  if (last.kind === 'move' && (next.kind === 'move' || next.kind === 'lift')) return next;
  if (last.kind === 'scroll' && next.kind === 'scroll') {
    const isHere = !next.point || (last.point?.x === next.point.x && last.point.y === next.point.y);
    return isHere ? { ...last, dx: wholeSteps(last.dx + next.dx), dy: wholeSteps(last.dy + next.dy) } : null;
  }
  if (last.kind === 'type' && next.kind === 'type') {
    const text = last.text + next.text;
    return lengthOf(text) <= MOST_LETTERS ? { kind: 'type', text } : null;
  }
  return null;
}

/** Appends an input. Bursts of moves, wheel steps and letters are merged. */
export function queueOp(queue: Queue, op: DeviceControlOp): Queue {
  const last = queue.at(-1);
  const both = last && merged(last, op);
  if (both) return [...queue.slice(0, -1), both];
  return [...queue, op.kind === 'scroll' ? { ...op, dx: wholeSteps(op.dx), dy: wholeSteps(op.dy) } : op];
}

/**
 * Converts a finger's movement into wheel steps, for a picture that is `extent` long at scale 1. `carry` is
 * the fraction left over for the next call. Moving the finger down scrolls up.
 */
export function wheelSteps(delta: number, extent: number, scale: number, carry = 0, perPicture = 10) {
  if (!(extent > 0 && scale > 0 && Number.isFinite(delta))) return { steps: 0, carry };
  const turned = carry - (delta / scale / extent) * perPicture;
  const steps = Math.trunc(turned);
  return { steps, carry: turned - steps };
}
