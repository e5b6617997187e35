import { useCallback, useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { type KeyboardFrame, keyboard } from '@/platform/screen/keyboard';

/**
 * Padding that keeps a view above the keyboard. Pass `ref` and `onLayout` to the view. If Android still moves
 * the view after the keyboard has changed, `remeasureAfterMs` is how long that takes.
 */
export function useAndroidKeyboardInset(remeasureAfterMs = 0) {
  const ref = useRef<View>(null);
  const latestFrame = useRef<KeyboardFrame | null>(null);
  const [bottom, setBottom] = useState(0);

  const measure = useCallback(() => {
    const frame = latestFrame.current;
    if (!frame) {
      setBottom(0);
      return;
    }
    ref.current?.measure((_x, _y, _width, height, _pageX, pageY) => {
      // The keyboard may have changed during the measurement.
      if (latestFrame.current === frame) setBottom(Math.max(0, pageY + height - frame.screenY));
    });
  }, []);

  useEffect(() => {
    let remeasureTimer: ReturnType<typeof setTimeout> | undefined;
    const handleKeyboardChange = () => {
      latestFrame.current = keyboard.frame();
      measure();
      clearTimeout(remeasureTimer);
      if (remeasureAfterMs) remeasureTimer = setTimeout(measure, remeasureAfterMs);
    };
    const stops = [
      keyboard.subscribe('show', handleKeyboardChange),
      keyboard.subscribe('hide', handleKeyboardChange),
    ];
    handleKeyboardChange();
    return () => {
      latestFrame.current = null;
      clearTimeout(remeasureTimer);
      for (const stop of stops) stop();
    };
  }, [measure, remeasureAfterMs]);

  return { ref, onLayout: measure, bottom };
}
