/** react-native-web passes no key presses to controls with these roles. */
const KEY_BY_ROLE: Readonly<Record<string, string>> = {
  switch: ' ',
  tab: ' ',
  radio: ' ',
  checkbox: ' ',
  link: 'Enter',
};

type KeyDown = { key: string; currentTarget: HTMLElement; preventDefault(): void };

function pressByKey(event: KeyDown) {
  const { currentTarget: control, key } = event;
  if (control.tagName === 'A' || KEY_BY_ROLE[control.getAttribute('role') ?? ''] !== key) return;
  event.preventDefault();
  control.click();
}

export const pressableByKeyboard: object = { onKeyDown: pressByKey };
