import { type Ref, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { type Insets, Pressable, type PressableProps, StyleSheet, View } from 'react-native';
import { keysOfControl } from '@/platform/screen/keysOfControl';

const PRESSED = { opacity: 0.6 };

const CURRENT: object = { 'aria-current': true };

/** Only these are selected. Of other controls, the one that is on is the current one. */
const SELECTABLE: readonly unknown[] = ['tab', 'option', 'row', 'gridcell', 'treeitem'];

/** What the phone's own pressable does by itself: an answer to a press, its reach, its state by name, and its keys. */
export function PressArea({
  style,
  accessibilityState: state = {},
  hitSlop,
  disabled,
  onLongPress,
  children,
  ref,
  ...props
}: PressableProps & { ref?: Ref<View | null> }) {
  const area = useRef<View>(null);
  useImperativeHandle<View | null, View | null>(ref, () => area.current);
  useLayoutEffect(() => {
    if (disabled) keepFocus(area.current);
  }, [disabled]);
  const selectable = SELECTABLE.includes(props.role ?? props.accessibilityRole);
  const reach = disabled ? null : reachOf(hitSlop);
  return (
    <Pressable
      aria-busy={state.busy}
      aria-checked={state.checked}
      aria-disabled={state.disabled}
      aria-expanded={state.expanded}
      aria-selected={selectable ? state.selected : undefined}
      {...(!selectable && state.selected && CURRENT)}
      disabled={disabled}
      onLongPress={
        onLongPress &&
        ((event) => {
          ignoreRelease();
          onLongPress(event);
        })
      }
      {...keysOfControl}
      {...props}
      ref={area}
      style={(press) => [
        typeof style === 'function' ? style(press) : style,
        reach && styles.reaching,
        press.pressed && PRESSED,
      ]}
    >
      {(press) => (
        <>
          {reach && <View style={[styles.reach, reach]} />}
          {typeof children === 'function' ? children(press) : children}
        </>
      )}
    </Pressable>
  );
}

function reachOf(slop: number | Insets | null | undefined) {
  if (!slop) return null;
  const {
    top = 0,
    right = 0,
    bottom = 0,
    left = 0,
  } = typeof slop === 'number' ? { top: slop, right: slop, bottom: slop, left: slop } : slop;
  return { top: -top, right: -right, bottom: -bottom, left: -left };
}

/** A button that works on what it was pressed for, and can't be pressed meanwhile, would lose the focus. */
function keepFocus(area: unknown) {
  if (area instanceof HTMLButtonElement && area === document.activeElement) area.disabled = false;
}

/** A finger that lets go would click on what the long press has opened below it, and so close it again. */
function ignoreRelease() {
  const released = new AbortController();
  const ignore = (event: Event) => {
    event.preventDefault();
    released.abort();
  };
  for (const name of ['touchend', 'touchcancel', 'mouseup'])
    document.addEventListener(name, ignore, { capture: true, passive: false, signal: released.signal });
}

const styles = StyleSheet.create({
  // Behind the content and wider than the control.
  reach: { position: 'absolute' },
  reaching: { overflow: 'visible' },
});
