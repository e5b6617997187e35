export function readFrom(text: unknown) {
  if (!(text instanceof HTMLElement)) return;
  text.tabIndex = -1;
  // The frame would say that it can be pressed.
  text.style.outline = 'none';
  text.focus({ preventScroll: true });
}
