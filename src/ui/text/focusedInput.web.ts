/** The text field in which somebody writes, if any. */
export const focusedInput = (): unknown =>
  document.activeElement?.matches('input, textarea, [contenteditable]') ? document.activeElement : null;
