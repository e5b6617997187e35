// For browsers only.

/** Without a mouse and a keyboard of its own. */
export const isOnPhone = () => matchMedia('(hover: none) and (pointer: coarse)').matches;

/** A key that belongs to an input method, which is still forming a word. Some browsers tell it only by the code. */
const isOfInputMethod = (event: KeyboardEvent) => event.isComposing || event.keyCode === 229;

/** The key that was pressed by itself; "" for what goes to an input method or with Shift. */
export const plainKey = (event: unknown): string =>
  event instanceof KeyboardEvent && !event.shiftKey && !isOfInputMethod(event) ? event.key : '';
