import type { Ref } from 'react';
import { Pressable, type PressableProps, type View } from 'react-native';
import { pressableByKeyboard } from '@/platform/screen/pressableByKeyboard';

const PRESSED = { opacity: 0.6 };

/** Only these are selected. Of other controls, the one that is on is the current one. */
const SELECTABLE: readonly unknown[] = ['tab', 'option', 'row', 'gridcell', 'treeitem'];

/** What the phone's own pressable does by itself: an answer to a press, its state by name, and its keys. */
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

/** The finger that lets go would tap the backdrop of the menu that its long press has opened, and so close it. */
function ignoreRelease() {
  const ignore = (event: Event) => event.preventDefault();
  document.addEventListener('touchend', ignore, { capture: true, passive: false, once: true });
}
