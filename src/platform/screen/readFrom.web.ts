export function readFrom(text: unknown) {
  if (!(text instanceof HTMLElement)) return;
  text.tabIndex = -1;
  // The frame would say that it can be pressed.
  text.style.outline = 'none';
  if (text.closest('button')) text.onkeydown = pressNothing;
  text.focus({ preventScroll: true });
}

/** The name of a page may stand in a button: whoever has only just arrived there, and types, doesn't mean that. */
function pressNothing(event: KeyboardEvent) {
  if (event.key !== 'Enter' && event.key !== ' ') return;
  event.preventDefault();
  event.stopPropagation();
}
