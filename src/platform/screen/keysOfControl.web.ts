/** What our toolkit leaves to the browser, which presses only its own kinds of controls. */
const KEYS: Readonly<Record<string, string>> = {
  switch: ' ',
  tab: ' ',
  radio: ' ',
  checkbox: ' ',
  link: 'Enter',
};

type KeyDown = { key: string; currentTarget: HTMLElement; preventDefault(): void };

function pressByKey(event: KeyDown) {
  const { currentTarget: control, key } = event;
  if (control.tagName === 'A' || KEYS[control.getAttribute('role') ?? ''] !== key) return;
  event.preventDefault();
  control.click();
}

/** For whatever can be pressed. */
export const keysOfControl: object = { onKeyDown: pressByKey };
