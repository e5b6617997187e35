import { useEffect, useState, useSyncExternalStore } from 'react';
import { useWindowDimensions } from 'react-native';
import { keyboard } from '@/platform/screen/keyboard';
import { type KeyboardChange, NO_KEYBOARD_COVER, nextKeyboardCover } from './keyboardCover';

function subscribeToVisibility(listener: () => void) {
  const stops = [keyboard.subscribe('show', listener), keyboard.subscribe('hide', listener)];
  return () => {
    for (const stop of stops) stop();
  };
}
const isKeyboardVisible = () => keyboard.frame() !== null;

export const useKeyboardVisible = () => useSyncExternalStore(subscribeToVisibility, isKeyboardVisible);

/** What the keyboard covers of the window's foot, for the few things that lie over the pages. */
export function useKeyboardCover(): number {
  const { height } = useWindowDimensions();
  const [cover, setCover] = useState(NO_KEYBOARD_COVER);
  useEffect(() => {
    const follow = (change: KeyboardChange) => () =>
      setCover((last) => nextKeyboardCover(last, change, keyboard.frame(), height));
    const stops = [
      keyboard.subscribe('show', follow('willShow')),
      keyboard.subscribe('frame', follow('willChangeFrame')),
      keyboard.subscribe('hide', follow('willHide')),
    ];
    follow(isKeyboardVisible() ? 'willShow' : 'willHide')();
    return () => {
      for (const stop of stops) stop();
    };
  }, [height]);
  return cover.height;
}
