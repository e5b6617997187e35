import { Keyboard } from 'react-native';
import type { KeyboardEvent, KeyboardFrame } from './keyboard';

/** A browser makes room for its keyboard by itself and doesn't tell. */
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
