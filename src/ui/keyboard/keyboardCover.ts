import type { KeyboardFrame } from '@/platform/screen/keyboard';

export type KeyboardChange = 'willShow' | 'didShow' | 'willChangeFrame' | 'willHide' | 'didHide';
export type KeyboardCover = { height: number; last: 'show' | 'hide' | null };

export const NO_KEYBOARD_COVER: KeyboardCover = { height: 0, last: null };

/** How much of the window's foot the keyboard covers, from a run of its events. */
export function nextKeyboardCover(
  cover: KeyboardCover,
  change: KeyboardChange,
  frame: KeyboardFrame | null,
  windowHeight: number,
): KeyboardCover {
  const height = frame ? Math.max(0, Math.min(frame.height, windowHeight - frame.screenY)) : 0;
  switch (change) {
    case 'willShow':
      return { height, last: 'show' };
    // A late "did" says nothing about the keyboard once the next "will" has come.
    case 'didShow':
      return cover.last === 'hide' ? cover : { height, last: 'show' };
    case 'willChangeFrame':
      return { ...cover, height };
    case 'willHide':
      return { height: 0, last: 'hide' };
    case 'didHide':
      return cover.last === 'show' ? cover : { height: 0, last: 'hide' };
  }
}
