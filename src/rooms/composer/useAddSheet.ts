/*
 * Combines a toggle with two keyboard events. If the keyboard is down, the toggle acts at once; if
 * it is up, the toggle dismisses it and the "hide" event opens the sheet.
 */
import { useEffect, useRef, useState } from 'react';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { keyboard } from '@/platform/screen/keyboard';

/** The "+" sheet and the keyboard are never open together: each opens once the other has closed. */
export function useAddSheet() {
  const [isOpen, setOpen] = useState(false);
  // A ref, because the handlers are subscribed once and would keep seeing the first value of a
  // state.
  const opensAfterKeyboard = useRef(false);
  useEffect(() => {
    return combineUnsubscribes(
      keyboard.subscribe('show', () => {
        opensAfterKeyboard.current = false;
        setOpen(false);
      }),
      keyboard.subscribe('hide', () => {
        if (opensAfterKeyboard.current) setOpen(true);
        opensAfterKeyboard.current = false;
      }),
    );
  }, []);
  return {
    isOpen,
    close: () => setOpen(false),
    togglePlusPanel() {
      const isKeyboardOpen = keyboard.frame() !== null;
      opensAfterKeyboard.current = isKeyboardOpen && !isOpen;
      keyboard.dismiss();
      // With the keyboard up this stays false, and the "hide" handler opens the sheet later.
      setOpen(!isOpen && !isKeyboardOpen);
    },
  };
}
