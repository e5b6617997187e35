import { Keyboard } from 'react-native';

export type KeyboardFrame = { height: number; screenY: number };
export type KeyboardEvent = 'show' | 'hide' | 'frame';

/** A browser makes room for its keyboard by itself and doesn't tell. */
export const keyboard = {
  frame: (): KeyboardFrame | null => null,
  subscribe:
    (_event: KeyboardEvent, _listener: () => void): (() => void) =>
    () => {},
  dismiss: () => Keyboard.dismiss(),
};
