import { type RefObject, useEffect, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { focusWithKeyboard } from '@/ui/keyboard/focusWithKeyboard';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import type { TextInputHandle } from '@/ui/text/Text';

const ASK_AFTER_MS = 1200;
const AWAY_AFTER_MS = 2000;

/**
 * Keeps the phone's keyboard open while the user types to a remote screen, and reports when it is closed
 * anyway.
 */
export function useStandingKeyboard(inputRef: RefObject<TextInputHandle | null>, active: boolean) {
  const [hasFocus, setHasFocus] = useState(false);
  const isVisible = useKeyboardVisible();
  // Browsers don't report their keyboard, which opens and closes with the focus.
  const isUp = Platform.OS === 'web' ? hasFocus : isVisible;
  const isUpNow = useRef(isUp);
  isUpNow.current = isUp;
  const [away, setAway] = useState(false);

  const [ask] = useState(() => () => focusWithKeyboard(inputRef));

  const isMissing = active && !isUp;
  useEffect(() => {
    if (!isMissing) return;
    const timer = setTimeout(() => setAway(true), AWAY_AFTER_MS);
    return () => {
      clearTimeout(timer);
      setAway(false);
    };
  }, [isMissing]);

  useEffect(() => {
    if (!active) return;
    const timer = setTimeout(() => {
      if (!isUpNow.current) ask();
    }, ASK_AFTER_MS);
    return () => clearTimeout(timer);
  }, [active, ask]);

  return {
    away,
    ask,
    focusEvents: { onFocus: () => setHasFocus(true), onBlur: () => setHasFocus(false) },
  };
}
