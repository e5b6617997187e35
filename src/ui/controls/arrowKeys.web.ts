const STEPS: ReadonlyMap<string, number> = new Map([
  ['ArrowDown', 1],
  ['ArrowRight', 1],
  ['ArrowUp', -1],
  ['ArrowLeft', -1],
]);

/** For a view around controls: the arrow keys move between them, round and round. */
export const arrowKeys = { onKeyDown: moveFocus };

function moveFocus(event: { key: string; currentTarget: HTMLElement; preventDefault(): void }) {
  const step = STEPS.get(event.key);
  const controls = [...event.currentTarget.querySelectorAll<HTMLElement>('[role][tabindex="0"]')];
  const at = controls.findIndex((control) => control.matches(':focus'));
  // In an input they move the caret, on a list they scroll.
  if (!step || at < 0) return;
  event.preventDefault();
  controls.at((at + step) % controls.length)?.focus();
}
