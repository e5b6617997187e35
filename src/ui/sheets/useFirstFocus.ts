import { type RefObject, useCallback, useRef } from 'react';
import { Platform } from 'react-native';

/** A field that is focused earlier than this after its window has appeared gets no keyboard on Android. */
const WINDOW_READY_MS = 80;

type Focusable = { focus(): void };

export function useFirstFocus(target: RefObject<Focusable | null> | undefined): () => void {
  const ready = useRef<ReturnType<typeof setTimeout>>(undefined);
  return useCallback(() => {
    const focus = () => target?.current?.focus();
    clearTimeout(ready.current);
    if (Platform.OS === 'android') ready.current = setTimeout(focus, WINDOW_READY_MS);
    else focus();
  }, [target]);
}
