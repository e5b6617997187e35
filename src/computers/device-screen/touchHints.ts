import { createTimers } from '@/lib/timers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

/** How often touches are explained in all. */
const MAX_TIMES = 2;
const SHOWN_MS = { touch: 6000, drag: 8000, dragAgain: 5000 };
const MAX_DRAG_HINTS = 3;
/** When the assistant asks for help, it often needs a slider or a puzzle to be dragged. */
const ASKS_TO_DRAG = /拖|拽|滑块|滑塊|拼图|拼圖|drag|slider|puzzle/i;

const storageKeyOf = (canHold: boolean) => `duriv.computerTouchHint.${canHold ? 'v4' : 'v3'}`;

const decidedKeys = new Set<string>();

/**
 * Whether to explain the touches now: once per start of the app, and at most twice in all. Computers that
 * support holding a mouse button have a hint of their own. A yes is counted as shown.
 */
async function shouldExplainTouches(canHold: boolean): Promise<boolean> {
  const key = storageKeyOf(canHold);
  if (decidedKeys.has(key)) return false;
  decidedKeys.add(key);
  try {
    const times = Number(await keyValueStorage.getItem(key)) || 0;
    if (times >= MAX_TIMES) return false;
    await keyValueStorage.setItem(key, String(times + 1));
    return true;
  } catch {
    return false;
  }
}

export type TouchHint = 'touch' | 'drag';

/**
 * Explains how touches control the computer, while the user is in control. `onChange` gets null when the hint
 * disappears.
 */
export function createTouchHints(onChange: (hint: TouchHint | null) => void) {
  const timers = createTimers<'hide'>();
  let current: TouchHint | null = null;
  let dragHintsLeft = 0;
  let isInControl = false;

  function setHint(hint: TouchHint | null) {
    current = hint;
    onChange(hint);
  }
  function showFor(ms: number, hint: TouchHint) {
    timers.after('hide', ms, () => setHint(null));
    setHint(hint);
  }
  function hide(...hints: TouchHint[]) {
    if (!current || !hints.includes(current)) return;
    timers.stop('hide');
    setHint(null);
  }

  return {
    /** `reason` says why the assistant asks the user to take over; may be empty. */
    controlBegan(reason: string, canHold: boolean) {
      dragHintsLeft = MAX_DRAG_HINTS;
      isInControl = true;
      if (ASKS_TO_DRAG.test(reason)) return showFor(SHOWN_MS.drag, 'drag');
      void shouldExplainTouches(canHold).then((isDue) => {
        if (isDue && isInControl && !current) showFor(SHOWN_MS.touch, 'touch');
      });
    },
    controlEnded() {
      isInControl = false;
      hide('touch', 'drag');
    },
    touched: () => hide('touch'),
    dragged() {
      dragHintsLeft = 0;
      hide('drag');
    },
    /**
     * Called when a swipe has moved the picture, although the user may have wanted to drag something on the
     * computer.
     */
    swiped() {
      if (dragHintsLeft <= 0) return;
      dragHintsLeft -= 1;
      showFor(SHOWN_MS.dragAgain, 'drag');
    },
  };
}
