export function focusText(text: unknown) {
  // If another element has the focus, the user may be typing there.
  if (!(text instanceof HTMLElement) || document.activeElement !== document.body) return;
  text.tabIndex = -1;
  text.style.outline = 'none';
  text.focus({ preventScroll: true });
}
