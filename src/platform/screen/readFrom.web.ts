/** The browser's toolkit moves no focus to a text. */
export function readFrom(text: unknown) {
  // Whoever types or walks through the sidebar goes on there.
  if (!(text instanceof HTMLElement) || document.activeElement !== document.body) return;
  text.tabIndex = -1;
  text.style.outline = 'none';
  text.focus({ preventScroll: true });
}
