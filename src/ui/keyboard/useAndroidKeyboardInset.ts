import { useCallback, useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { type KeyboardFrame, keyboard } from '@/platform/screen/keyboard';

/**
 * Padding that keeps a view above the keyboard. Pass `ref` and `onLayout` to the view. If Android still moves
 * the view after the keyboard has changed, `remeasureAfterMs` is how long that takes.
 */
export function useAndroidKeyboardInset(remeasureAfterMs = 0) {
  const ref = useRef<View>(null);
  const shown = useRef<KeyboardFrame | null>(null);
  const [bottom, setBottom] = useState(0);

  const measure = useCallback(() => {
    const frame = shown.current;
    if (!frame) {
      setBottom(0);
      return;
    }
    ref.current?.measure((_x, _y, _width, height, _pageX, pageY) => {
      // The keyboard may have changed during the measurement.
      if (shown.current === frame) setBottom(Math.max(0, pageY + height - frame.screenY));
    });
  }, []);

  useEffect(() => {
    let moved: ReturnType<typeof setTimeout> | undefined;
    const follow = () => {
      shown.current = keyboard.frame();
      measure();
      clearTimeout(moved);
      if (remeasureAfterMs) moved = setTimeout(measure, remeasureAfterMs);
    };
    const stops = [keyboard.subscribe('show', follow), keyboard.subscribe('hide', follow)];
    follow();
    return () => {
      shown.current = null;
      clearTimeout(moved);
      for (const stop of stops) stop();
    };
  }, [measure, remeasureAfterMs]);

  return { ref, onLayout: measure, bottom };
}
