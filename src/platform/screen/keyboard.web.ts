import { Keyboard } from 'react-native';
import type { KeyboardEvent, KeyboardFrame } from './keyboard';

/** Browsers resize the page for the keyboard and don't report its frame. */
export const keyboard = {
  frame: (): KeyboardFrame | null => null,
  subscribe:
    (_event: KeyboardEvent, _listener: () => void): (() => void) =>
    () => {},
  dismiss: () => Keyboard.dismiss(),
  hideOnPhones() {
    if (matchMedia('(pointer: coarse)').matches) Keyboard.dismiss();
  },
};
