/** react-native-web can't move the focus to a text. */
export function focusText(text: unknown) {
  // Does nothing if another element has the focus, because the user may be typing there.
  if (!(text instanceof HTMLElement) || document.activeElement !== document.body) return;
  text.tabIndex = -1;
  text.style.outline = 'none';
  text.focus({ preventScroll: true });
}
