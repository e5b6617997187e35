import { type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { focusWithKeyboard } from '@/ui/keyboard/focusWithKeyboard';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import type { TextInputHandle } from '@/ui/text/Text';

const FOCUS_AFTER_MS = 1200;
const AWAY_AFTER_MS = 2000;

/**
 * Keeps the phone's keyboard open while a remote screen is shown. `away` tells that it has been closed anyway, and
 * `ask` opens it again.
 */
export function useStandingKeyboard(inputRef: RefObject<TextInputHandle | null>, mayStayOpen: boolean) {
  const [hasFocus, setHasFocus] = useState(false);
  const isVisible = useKeyboardVisible();
  // Browsers don't report their keyboard, which opens and closes with the focus.
  const isOpen = Platform.OS === 'web' ? hasFocus : isVisible;
  const isOpenNow = useRef(isOpen);
  isOpenNow.current = isOpen;
  const [away, setAway] = useState(false);

  const ask = useCallback(() => focusWithKeyboard(inputRef), [inputRef]);

  const isMissing = mayStayOpen && !isOpen;
  useEffect(() => {
    if (!isMissing) return;
    const timer = setTimeout(() => setAway(true), AWAY_AFTER_MS);
    return () => {
      clearTimeout(timer);
      setAway(false);
    };
  }, [isMissing]);

  useEffect(() => {
    if (!mayStayOpen) return;
    const timer = setTimeout(() => {
      if (!isOpenNow.current) ask();
    }, FOCUS_AFTER_MS);
    return () => clearTimeout(timer);
  }, [mayStayOpen, ask]);

  return {
    away,
    ask,
    focusEvents: { onFocus: () => setHasFocus(true), onBlur: () => setHasFocus(false) },
  };
}
