import { useRef } from 'react';
import { keyboard } from '@/platform/screen/keyboard';

const TAP_REACH = 10;

type Touch = { nativeEvent: { pageX: number; pageY: number } };

/** Touch handlers of a view on which a tap, not a drag, puts the keyboard away. */
export function useTapToDismissKeyboard(onTap?: () => void) {
  const start = useRef<{ x: number; y: number } | null>(null);
  return {
    onTouchStart({ nativeEvent }: Touch) {
      start.current = { x: nativeEvent.pageX, y: nativeEvent.pageY };
    },
    onTouchEnd({ nativeEvent }: Touch) {
      const from = start.current;
      start.current = null;
      if (!from) return;
      const moved = Math.max(Math.abs(nativeEvent.pageX - from.x), Math.abs(nativeEvent.pageY - from.y));
      if (moved > TAP_REACH) return;
      keyboard.dismiss();
      onTap?.();
    },
  };
}
