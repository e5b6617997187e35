import { Keyboard, type KeyboardEventName } from 'react-native';
import { screenSize } from './screenSize';

/** In the app's window. The height is without the bar of the system below it. */
export type KeyboardFrame = { height: number; screenY: number };
export type KeyboardEvent = 'show' | 'hide';

/** The first also comes when one that stands there grows or shrinks. */
const EVENTS: Record<KeyboardEvent, KeyboardEventName> = {
  show: 'keyboardDidShow',
  hide: 'keyboardDidHide',
};

export const keyboard = {
  /** Where the keyboard stands; null while it is away. */
  frame(): KeyboardFrame | null {
    const shown = Keyboard.metrics();
    if (!shown) return null;
    const height = Math.max(0, shown.height);
    // Android tells its place on the screen, of which the app may have only the lower half, or a small window.
    return { height, screenY: Math.min(shown.screenY, screenSize.window().height - height) };
  },
  subscribe(event: KeyboardEvent, listener: () => void): () => void {
    const subscription = Keyboard.addListener(EVENTS[event], listener);
    return () => subscription.remove();
  },
  dismiss: () => Keyboard.dismiss(),
  /** For a choice above the page. At a desk nothing has to go, and who has chosen types on. */
  makeRoom: () => Keyboard.dismiss(),
};
