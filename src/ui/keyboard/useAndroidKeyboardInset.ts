import { useCallback, useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { keyboard } from '@/platform/screen/keyboard';

type Frame = { height: number; screenY: number };

/** Bottom space that keeps a view clear of the keyboard: give it `ref`, `onLayout` and `bottom` points of padding. */
export function useAndroidKeyboardInset() {
  const ref = useRef<View>(null);
  const shown = useRef<Frame | null>(null);
  const [bottom, setBottom] = useState(0);

  const measure = useCallback(() => {
    const frame = shown.current;
    if (!frame) {
      setBottom(0);
      return;
    }
    ref.current?.measure((_x, _y, _width, height, _pageX, pageY) => {
      // The keyboard may have gone or changed while the answer was on its way.
      if (shown.current === frame) setBottom(Math.max(0, pageY + height - frame.screenY));
    });
  }, []);

  useEffect(() => {
    const follow = () => {
      shown.current = keyboard.frame();
      measure();
    };
    const stops = [keyboard.subscribe('show', follow), keyboard.subscribe('hide', follow)];
    follow();
    return () => {
      shown.current = null;
      for (const stop of stops) stop();
    };
  }, [measure]);

  return { ref, onLayout: measure, bottom };
}
