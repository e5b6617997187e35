import { useSyncExternalStore } from 'react';
import { keyboard } from '@/platform/screen/keyboard';

function subscribe(listener: () => void) {
  const stops = [keyboard.subscribe('show', listener), keyboard.subscribe('hide', listener)];
  return () => {
    for (const stop of stops) stop();
  };
}
const isVisible = () => keyboard.frame() !== null;
const keyboardHeight = () => keyboard.frame()?.height ?? 0;

export const useKeyboardVisible = () => useSyncExternalStore(subscribe, isVisible);

/** Height of the keyboard in points, for views that lie above the pages. */
export const useKeyboardHeight = () => useSyncExternalStore(subscribe, keyboardHeight);
