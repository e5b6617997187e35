/** What our toolkit leaves to the browser, which presses only its own kinds of controls. */
const KEYS: Readonly<Record<string, string>> = {
  switch: ' ',
  tab: ' ',
  radio: ' ',
  checkbox: ' ',
  link: 'Enter',
};

type KeyDown = Pick<KeyboardEvent, 'key' | 'repeat' | 'target' | 'preventDefault'> & {
  currentTarget: HTMLElement;
};

function pressByKey(event: KeyDown) {
  const { currentTarget: control, target, key, repeat } = event;
  // What was pressed may be gone while its key is still held: the button that has the focus then isn't meant.
  if (repeat && target === control && (key === 'Enter' || key === ' ')) return event.preventDefault();
  if (control.tagName === 'A' || KEYS[control.getAttribute('role') ?? ''] !== key) return;
  event.preventDefault();
  control.click();
}

/** For whatever can be pressed. */
export const keysOfControl: object = { onKeyDown: pressByKey };
