import { useRef } from 'react';

const DOUBLE_TAP_MS = 300;
const SAME_PLACE = 16;

type PressEvent = { nativeEvent: { pageX?: number; pageY?: number; timestamp?: number } };

let last = { x: 0, y: 0, at: 0, button: {} };

/**
 * Ignores the second tap of a double tap if the first tap has put another button under the finger, such as
 * Stop in place of Send. With `once`, the same button ignores a second tap, too.
 */
export function useIgnoreDoubleTap(once = false) {
  const button = useRef(null);
  return (event: PressEvent | undefined, act: () => void) => {
    const { pageX: x, pageY: y, timestamp: at = Date.now() } = event?.nativeEvent ?? {};
    // Presses by keyboard or screen reader have no position.
    if (!x || !y) return act();
    const isSecondTap = at - last.at < DOUBLE_TAP_MS && Math.hypot(x - last.x, y - last.y) < SAME_PLACE;
    if (isSecondTap && (once || last.button !== button)) return;
    last = { x, y, at, button };
    act();
  };
}
