import type { GestureResponderEvent } from 'react-native';

const DOUBLE_TAP_MS = 300;
const SAME_PLACE = 16;

type Press = { at: number; x: number; y: number; count: number | null };

/** Browsers count the clicks of a mouse themselves; the taps of a finger only at desks. */
const countOf = (event: object): number | null =>
  'pointerType' in event &&
  event.pointerType === 'mouse' &&
  'detail' in event &&
  typeof event.detail === 'number'
    ? event.detail
    : null;

let last: Press | null = null;
let before: Press | null = null;

/** To be told of every press, before it acts. */
export function notePress(event: GestureResponderEvent | undefined) {
  const native = event?.nativeEvent;
  const { pageX: x = 0, pageY: y = 0 } = native ?? {};
  before = last;
  // Keys press nowhere.
  last = x || y ? { at: Date.now(), x, y, count: countOf(native ?? {}) } : null;
}

/** The finger has tapped twice: what came up under it after the first tap was not meant by the second. */
export function isDoubleTap(): boolean {
  if (!last || !before) return false;
  if (last.count !== null) return last.count > 1;
  return last.at - before.at < DOUBLE_TAP_MS && Math.hypot(last.x - before.x, last.y - before.y) < SAME_PLACE;
}

/** The same for something that is there since `shownAt`. */
export const isStrayTap = (shownAt: number): boolean =>
  isDoubleTap() && before !== null && shownAt >= before.at;
