import { Keyboard, type KeyboardEventName } from 'react-native';

export type KeyboardFrame = { height: number; screenY: number };
export type KeyboardEvent = 'show' | 'hide' | 'frame';

const EVENTS: Record<KeyboardEvent, KeyboardEventName> = {
  show: 'keyboardDidShow',
  hide: 'keyboardDidHide',
  frame: 'keyboardDidChangeFrame',
};

export const keyboard = {
  /** Where the keyboard stands; null while it is away. */
  frame: (): KeyboardFrame | null => Keyboard.metrics() ?? null,
  subscribe(event: KeyboardEvent, listener: () => void): () => void {
    const subscription = Keyboard.addListener(EVENTS[event], listener);
    return () => subscription.remove();
  },
  dismiss: () => Keyboard.dismiss(),
};
