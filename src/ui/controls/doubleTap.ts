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

/** For how long it had to wait: a browser that is busy with the first tap brings the second one late. */
const delayOf = (event: object): number =>
  'timeStamp' in event && typeof event.timeStamp === 'number' ? performance.now() - event.timeStamp : 0;

let last: Press | null = null;
let before: Press | null = null;

/** To be told of every press, before it acts. */
export function notePress(event: GestureResponderEvent | undefined) {
  before = last;
  last = null;
  // Browsers bring those of keys as they are.
  const native = event?.nativeEvent;
  if (!native) return;
  const { pageX: x = 0, pageY: y = 0 } = native;
  // Keys press nowhere.
  if (x || y) last = { at: Date.now() - delayOf(native), x, y, count: countOf(native) };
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
