import { useRef } from 'react';

const DOUBLE_TAP_MS = 300;
const SAME_PLACE_POINTS = 16;

type PressEvent = { nativeEvent: { pageX?: number; pageY?: number; timestamp?: number } };

let lastTap = { x: 0, y: 0, at: 0, button: {} };

/**
 * Ignores the second tap of a double tap if the first tap has put another button under the finger, such as
 * Stop in place of Send. With `once`, the same button ignores a second tap, too.
 */
export function useIgnoreDoubleTap({ once = false } = {}) {
  const button = useRef(null);
  return (event: PressEvent | undefined, act: () => void) => {
    const { pageX: x, pageY: y, timestamp: at = Date.now() } = event?.nativeEvent ?? {};
    // Presses by keyboard or screen reader have no position.
    if (!x || !y) return act();
    const isSecondTap =
      at - lastTap.at < DOUBLE_TAP_MS && Math.hypot(x - lastTap.x, y - lastTap.y) < SAME_PLACE_POINTS;
    if (isSecondTap && (once || lastTap.button !== button)) return;
    lastTap = { x, y, at, button };
    act();
  };
}
