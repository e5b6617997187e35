/*
 * Keeps the open state of a sheet and, in a ref, a request to open it that waits for the
 * keyboard's "hide" event.
 */
import { useEffect, useRef, useState } from 'react';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { keyboard } from '@/platform/screen/keyboard';

/** The "+" sheet and the keyboard are never open together: each opens once the other has closed. */
export function useAddSheet() {
  const [isOpen, setOpen] = useState(false);
  const opensLater = useRef(false);
  useEffect(() => {
    return combineUnsubscribes(
      keyboard.subscribe('show', () => {
        // A keyboard that comes up cancels a waiting request.
        opensLater.current = false;
        setOpen(false);
      }),
      keyboard.subscribe('hide', () => {
        if (opensLater.current) setOpen(true);
        opensLater.current = false;
      }),
    );
  }, []);
  return {
    isOpen,
    close: () => setOpen(false),
    togglePlusPanel() {
      const isUp = keyboard.frame() !== null;
      // Set before the keyboard is dismissed, so that the "hide" handler finds it however soon it
      // runs.
      opensLater.current = isUp && !isOpen;
      keyboard.dismiss();
      setOpen(!isOpen && !isUp);
    },
  };
}
