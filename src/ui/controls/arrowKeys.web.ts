const STEPS: ReadonlyMap<string, number> = new Map([
  ['ArrowDown', 1],
  ['ArrowRight', 1],
  ['ArrowUp', -1],
  ['ArrowLeft', -1],
]);

/** Props for a view around several controls: arrow keys move the focus between the controls. */
export const arrowKeys = { onKeyDown: moveFocus };

function moveFocus(event: { key: string; currentTarget: HTMLElement; preventDefault(): void }) {
  const step = STEPS.get(event.key);
  const controls = [...event.currentTarget.querySelectorAll<HTMLElement>('[role][tabindex="0"]')];
  const focusedIndex = controls.findIndex((control) => control.matches(':focus'));
  // If no control is focused, the key belongs to a text field or scrolls the list.
  if (!step || focusedIndex < 0) return;
  event.preventDefault();
  controls.at((focusedIndex + step) % controls.length)?.focus();
}
