import type { Ref } from 'react';
import { Pressable, type PressableProps, type View } from 'react-native';

const PRESSED = { opacity: 0.6 };

/** What the phone's own pressable does by itself: an answer to a press, its state by name, and the space bar. */
export function PressArea({
  style,
  accessibilityState: state = {},
  ...props
}: PressableProps & { ref?: Ref<View> }) {
  const keys = { onKeyDown: pressBySpace };
  return (
    <Pressable
      aria-busy={state.busy}
      aria-checked={state.checked}
      aria-disabled={state.disabled}
      aria-expanded={state.expanded}
      aria-selected={state.selected}
      {...keys}
      {...props}
      style={(press) => [typeof style === 'function' ? style(press) : style, press.pressed && PRESSED]}
    />
  );
}

/** Buttons and menu items hear the space bar already. */
function pressBySpace(event: { key: string; currentTarget: HTMLElement; preventDefault(): void }) {
  const role = event.currentTarget.getAttribute('role') ?? '';
  if (event.key !== ' ' || !['switch', 'tab', 'radio', 'checkbox'].includes(role)) return;
  event.preventDefault();
  event.currentTarget.click();
}
