import type { Ref } from 'react';
import { Pressable, type PressableProps, type View } from 'react-native';
import { pressableByKeyboard } from '@/platform/screen/pressableByKeyboard';

const PRESSED = { opacity: 0.6 };

/** Roles that support aria-selected. Other controls use aria-current. */
const SELECTABLE: readonly unknown[] = ['tab', 'option', 'row', 'gridcell', 'treeitem'];

/** Adds what Pressable does only on phones: dimming while pressed, accessibility states and keyboard support. */
export function PressArea({
  style,
  accessibilityState: state = {},
  onLongPress,
  ...props
}: PressableProps & { ref?: Ref<View> }) {
  const selected = SELECTABLE.includes(props.role ?? props.accessibilityRole)
    ? { 'aria-selected': state.selected }
    : { 'aria-current': state.selected || undefined };
  return (
    <Pressable
      aria-busy={state.busy}
      aria-checked={state.checked}
      aria-disabled={state.disabled}
      aria-expanded={state.expanded}
      {...selected}
      onLongPress={
        onLongPress &&
        ((event) => {
          ignoreRelease();
          onLongPress(event);
        })
      }
      {...pressableByKeyboard}
      {...props}
      style={(press) => [typeof style === 'function' ? style(press) : style, press.pressed && PRESSED]}
    />
  );
}

/**
 * Lifting the finger after a long press would tap the backdrop of the menu that has just opened, and close
 * the menu.
 */
function ignoreRelease() {
  const ignore = (event: Event) => event.preventDefault();
  document.addEventListener('touchend', ignore, { capture: true, passive: false, once: true });
}
