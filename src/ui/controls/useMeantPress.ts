import { use, useEffect, useRef } from 'react';
import { DOUBLE_TAP_MS } from '@/lib/pressTimes';
import { lastUncovered } from '@/ui/layout/openModals';
import { isMeantHere } from './meantHere';
import { SteadyContext, UnaskedContext } from './unread';

const SAME_PLACE = 16;

/** `count`: how many times in a row it was pressed there. */
type Press = { at: number; x: number; y: number; count: number };

/** As phones tell of it, or a browser. */
type PressEvent = { nativeEvent: { pageX?: number; pageY?: number } };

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

const isNear = (one: Press | null, at: number, x: number, y: number): one is Press =>
  one !== null && at - one.at < DOUBLE_TAP_MS && Math.hypot(x - one.x, y - one.y) < SAME_PLACE;

function notePress(event: PressEvent | undefined) {
  before = last;
  last = null;
  // Browsers bring those of keys as they are.
  const native = event?.nativeEvent;
  if (!native) return;
  const { pageX: x = 0, pageY: y = 0 } = native;
  const at = Date.now() - delayOf(native);
  const count = countOf(native) ?? (isNear(before, at, x, y) ? before.count + 1 : 1);
  // Keys press nowhere.
  if (x || y) last = { at, x, y, count };
}

/** The finger has tapped twice, and the second tap was not meant for what came next. Whoever goes on tapping means it. */
const isDoubleTap = (): boolean => before !== null && last?.count === 2;

/** What came up under the finger at `shownAt`, after its last tap, was not meant by this one. */
const isStrayTap = (shownAt: number): boolean =>
  before !== null && last !== null && last.count > 1 && shownAt >= before.at;

export type PressMeaning = {
  /** What a press does, where that changes. */
  purpose?: string;
  /** A press takes away what it belongs to: the second tap of a double one would meet the button of the next. */
  goesWithRow?: boolean;
};

/**
 * Lets a press act unless it was meant for what was there before: the second tap of a double one, or that of a finger
 * which came down on another answer, or on one that had just slid under it.
 */
export function useMeantPress({ purpose, goesWithRow = false }: PressMeaning = {}) {
  const meaning = `${use(UnaskedContext)} ${purpose}`;
  const shown = useRef({ meaning, at: Date.now() });
  if (shown.current.meaning !== meaning) shown.current = { meaning, at: Date.now() };
  const held = useRef<string | null>(null);
  const isSteady = use(SteadyContext);
  const slid = useRef(false);
  // What was drawn ahead comes up later.
  useEffect(() => {
    shown.current.at = Date.now();
  }, []);
  return {
    begin() {
      held.current = meaning;
      slid.current = !isSteady();
    },
    press(event: PressEvent, act: () => void) {
      if (!isMeantHere()) return;
      notePress(event);
      // Screen readers press without a finger.
      const isSame = (held.current ?? meaning) === meaning;
      held.current = null;
      // Keys press what has the focus, wherever it stands.
      const isSlid = slid.current && last !== null;
      slid.current = false;
      const shownAt = Math.max(shown.current.at, lastUncovered());
      if (isSame && !isSlid && !isStrayTap(shownAt) && !(goesWithRow && isDoubleTap())) act();
    },
  };
}
