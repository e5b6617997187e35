import { createTimers } from '@/lib/timers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const MOST_TIMES = 2;
const SHOWN_MS = { touch: 6000, drag: 8000, dragAgain: 5000 };
const DRAG_TIMES = 3;
/** When the assistant asks for help, it often needs a slider or a puzzle to be dragged. */
const ASKS_TO_DRAG = /拖|拽|滑块|滑塊|拼图|拼圖|drag|slider|puzzle/i;

const keyOf = (canHold: boolean) => `duriv.computerTouchHint.${canHold ? 'v4' : 'v3'}`;

const taken = new Set<string>();

/**
 * Whether to explain the touches now: once per start of the app, and at most twice in all. Computers that
 * support holding a mouse button have a hint of their own.
 */
async function takeTouchHint(canHold: boolean): Promise<boolean> {
  const key = keyOf(canHold);
  if (taken.has(key)) return false;
  taken.add(key);
  try {
    const times = Number(await keyValueStorage.getItem(key)) || 0;
    if (times >= MOST_TIMES) return false;
    await keyValueStorage.setItem(key, String(times + 1));
    return true;
  } catch {
    return false;
  }
}

export type TouchHint = 'touch' | 'drag';

export function createTouchHints(show: (hint: TouchHint | null) => void) {
  const timers = createTimers<'end'>();
  let shown: TouchHint | null = null;
  let dragTimes = 0;
  let isWanted = false;

  const change = (hint: TouchHint | null, ms = 0) => {
    timers.stop('end');
    if (hint) timers.after('end', ms, () => change(null));
    shown = hint;
    show(hint);
  };
  const hide = (hint: TouchHint) => {
    if (shown === hint) change(null);
  };

  return {
    begin(reason: string, canHold: boolean) {
      dragTimes = DRAG_TIMES;
      isWanted = true;
      if (ASKS_TO_DRAG.test(reason)) return change('drag', SHOWN_MS.drag);
      void takeTouchHint(canHold).then((isDue) => {
        if (isDue && isWanted && !shown) change('touch', SHOWN_MS.touch);
      });
    },
    end() {
      isWanted = false;
      change(null);
    },
    touched: () => hide('touch'),
    dragged() {
      dragTimes = 0;
      hide('drag');
    },
    /**
     * Called when a swipe has moved the picture, although the user may have wanted to drag something on the
     * computer.
     */
    swiped() {
      if (dragTimes <= 0) return;
      dragTimes -= 1;
      change('drag', SHOWN_MS.dragAgain);
    },
  };
}
