import { type RefObject, useCallback, useRef } from 'react';
import { Platform } from 'react-native';

/** A field that is focused earlier than this after its window has appeared gets no keyboard on Android. */
const WINDOW_READY_MS = 80;

type Focusable = { focus(): void };

/** Returns the `onShow` of a modal that focuses `target`. */
export function useFirstFocus(target: RefObject<Focusable | null> | undefined): () => void {
  const focusTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  return useCallback(() => {
    const focus = () => target?.current?.focus();
    clearTimeout(focusTimer.current);
    if (Platform.OS === 'android') focusTimer.current = setTimeout(focus, WINDOW_READY_MS);
    else focus();
  }, [target]);
}
