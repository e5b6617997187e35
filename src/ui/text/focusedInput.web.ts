export const focusedInput = (): unknown =>
  document.activeElement?.matches('input, textarea, [contenteditable]') ? document.activeElement : null;
