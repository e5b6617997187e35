export type Point = { readonly x: number; readonly y: number };
export type Size = { readonly width: number; readonly height: number };

/** `point` is a share of the picture's width and height; `size` is the size of the picture that the user saw. */
type PicturePlace = { readonly point: Point; readonly size: Size };
/** Id of the ring that marks the touch until the computer has applied the input. */
type MarkedByRing = { readonly mark: number };

export type ClickAction = 'click' | 'double_click' | 'right_click';

export type DeviceControlOp =
  | ({ readonly kind: 'click'; readonly action: ClickAction } & PicturePlace & MarkedByRing)
  | ({ readonly kind: 'drag'; readonly from: Point; readonly to: Point; readonly size: Size } & MarkedByRing)
  | ({ readonly kind: 'press' | 'move' | 'lift' } & PicturePlace)
  /** Wheel steps at a point, or at the pointer's current place if no point is given. */
  | ({ readonly kind: 'scroll'; readonly dx: number; readonly dy: number } & Partial<PicturePlace>)
  | { readonly kind: 'type'; readonly text: string }
  | { readonly kind: 'key'; readonly keys: 'Backspace' | 'Enter' };

type Queue = readonly DeviceControlOp[];

export const MAX_QUEUE = 40;
/** For text and keys. Higher, because each deleted letter is an input of its own. */
export const MAX_TYPING_QUEUE = 500;
const MAX_WHEEL_STEPS = 30;
const MAX_CHARACTERS = 2000;

const wholeSteps = (steps: number) =>
  Math.max(-MAX_WHEEL_STEPS, Math.min(MAX_WHEEL_STEPS, Math.trunc(steps)));

const characterCount = (text: string) => [...text].length;

/** Returns one input that does the same as both, or null. */
function mergeOps(last: DeviceControlOp, next: DeviceControlOp): DeviceControlOp | null {
  if (last.kind === 'move' && (next.kind === 'move' || next.kind === 'lift')) return next;
  if (last.kind === 'scroll' && next.kind === 'scroll') {
    const isSamePoint = !next.point || (last.point?.x === next.point.x && last.point.y === next.point.y);
    return isSamePoint
      ? { ...last, dx: wholeSteps(last.dx + next.dx), dy: wholeSteps(last.dy + next.dy) }
      : null;
  }
  if (last.kind === 'type' && next.kind === 'type') {
    const text = last.text + next.text;
    return characterCount(text) <= MAX_CHARACTERS ? { kind: 'type', text } : null;
  }
  return null;
}

/** Adds an input, merged into the last one if possible. */
export function queueOp(queue: Queue, op: DeviceControlOp): Queue {
  const last = queue.at(-1);
  const merged = last && mergeOps(last, op);
  if (merged) return [...queue.slice(0, -1), merged];
  return [...queue, op.kind === 'scroll' ? { ...op, dx: wholeSteps(op.dx), dy: wholeSteps(op.dy) } : op];
}

/**
 * Converts a finger's movement into wheel steps; moving the finger down scrolls up. `extent` is the picture's
 * length at scale 1, `carry` the fraction of a step left over for the next call, and `perPicture` the number of
 * steps for a finger that moves across the whole picture.
 */
export function wheelSteps(delta: number, extent: number, scale: number, carry = 0, perPicture = 10) {
  if (!(extent > 0 && scale > 0 && Number.isFinite(delta))) return { steps: 0, carry };
  const exactSteps = carry - (delta / scale / extent) * perPicture;
  const steps = Math.trunc(exactSteps);
  return { steps, carry: exactSteps - steps };
}
