import { createStore } from '@/lib/store';

/** A touch whose end never came counts as over after this time. */
const LONGEST_TOUCH_MS = 8000;
/** The system moves the focus a little after the finger has gone. */
const AFTER_TOUCH_MS = 300;

const touching = createStore(false);
let timer: ReturnType<typeof setTimeout> | undefined;

export function noteTextTouch(on: boolean) {
  clearTimeout(timer);
  if (on) touching.set(true);
  timer = setTimeout(() => touching.set(false), on ? LONGEST_TOUCH_MS : AFTER_TOUCH_MS);
}

/** Whether a finger is on message text: the transcript keeps its place then. */
export const useTextTouching = (): boolean => touching.use();
