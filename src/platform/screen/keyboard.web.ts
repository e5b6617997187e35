import { Keyboard } from 'react-native';
import type { KeyboardEvent, KeyboardFrame } from './keyboard';

/** Browsers make room for the keyboard themselves and don't report it. */
export const keyboard = {
  frame: (): KeyboardFrame | null => null,
  subscribe:
    (_event: KeyboardEvent, _listener: () => void): (() => void) =>
    () => {},
  dismiss: () => Keyboard.dismiss(),
  makeRoom() {
    if (matchMedia('(pointer: coarse)').matches) Keyboard.dismiss();
  },
};
