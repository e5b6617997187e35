export const hasTouchOnly = () => matchMedia('(hover: none) and (pointer: coarse)').matches;

/**
 * Whether an input method (for instance for Chinese) handles the key. Some browsers only say so by `keyCode`
 * 229.
 */
const isOfInputMethod = (event: KeyboardEvent) => event.isComposing || event.keyCode === 229;

/** "" if Shift is pressed or an input method handles the key. */
export const plainKey = (event: unknown): string =>
  event instanceof KeyboardEvent && !event.shiftKey && !isOfInputMethod(event) ? event.key : '';
