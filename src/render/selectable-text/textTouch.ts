import { createStore } from '@/lib/store';

/** A touch without an end event counts as over after this time. */
const MAX_TOUCH_MS = 8000;
/** Android moves the focus shortly after the finger has left the screen. */
const AFTER_TOUCH_MS = 300;

const touching = createStore(false);
let timer: ReturnType<typeof setTimeout> | undefined;

export function noteTextTouch(isTouching: boolean) {
  clearTimeout(timer);
  if (isTouching) touching.set(true);
  timer = setTimeout(() => touching.set(false), isTouching ? MAX_TOUCH_MS : AFTER_TOUCH_MS);
}

/** While a finger is on message text, the transcript doesn't scroll. */
export const useTextTouching = (): boolean => touching.use();
