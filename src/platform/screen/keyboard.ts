import { Keyboard, type KeyboardEventName } from 'react-native';
import { screenSize } from './screenSize';

/** Relative to the app's window. `height` doesn't include the system's navigation bar. */
export type KeyboardFrame = { height: number; screenY: number };
export type KeyboardEvent = 'show' | 'hide';

const EVENTS: Record<KeyboardEvent, KeyboardEventName> = {
  show: 'keyboardDidShow',
  hide: 'keyboardDidHide',
};

export const keyboard = {
  frame(): KeyboardFrame | null {
    const metrics = Keyboard.metrics();
    if (!metrics) return null;
    const height = Math.max(0, metrics.height);
    // Android reports the position on the screen, but in split screen the app's window may begin further
    // down.
    return { height, screenY: Math.min(metrics.screenY, screenSize.window().height - height) };
  },
  subscribe(event: KeyboardEvent, listener: () => void): () => void {
    const subscription = Keyboard.addListener(EVENTS[event], listener);
    return () => subscription.remove();
  },
  dismiss: () => Keyboard.dismiss(),
  /** Hides the on-screen keyboard to show what it covers. Without one, the text field keeps the focus. */
  hideOnPhones() {
    if (Keyboard.isVisible()) Keyboard.dismiss();
  },
};
