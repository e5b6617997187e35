const STEPS: ReadonlyMap<string, number> = new Map([
  ['ArrowDown', 1],
  ['ArrowRight', 1],
  ['ArrowUp', -1],
  ['ArrowLeft', -1],
]);

/** For a view around several controls: arrow keys move the focus between them, from the last back to the first. */
export const arrowKeys = { onKeyDown: moveFocus };

function moveFocus(event: { key: string; currentTarget: HTMLElement; preventDefault(): void }) {
  const step = STEPS.get(event.key);
  const controls = [...event.currentTarget.querySelectorAll<HTMLElement>('[role][tabindex="0"]')];
  const at = controls.findIndex((control) => control.matches(':focus'));
  // Without a focused control, the key belongs to a text field or scrolls the list.
  if (!step || at < 0) return;
  event.preventDefault();
  controls.at((at + step) % controls.length)?.focus();
}
