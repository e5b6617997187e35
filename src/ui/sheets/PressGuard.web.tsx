import { useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';

const KEY_EVENTS = ['keydown', 'keypress', 'keyup'] as const;

/** Written into a field, letters do nothing yet: whoever types as soon as the page is there loses none. */
const isWritten = ({ key, target }: KeyboardEvent) =>
  (key.length === 1 || key === 'Backspace') &&
  target instanceof Element &&
  target.matches('textarea, input:not([type=checkbox])');

function swallow(event: KeyboardEvent) {
  // What the browser itself is told goes on.
  if (event.ctrlKey || event.metaKey || event.altKey || isWritten(event)) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** Lies over buttons that must not hear of a press yet, nor of a key. Who strikes Enter on and on reads as little as who taps. */
export function PressGuard({ onTap }: { onTap: () => void }) {
  useLayoutEffect(() => {
    const hear = (event: KeyboardEvent) => {
      swallow(event);
      if (event.type === 'keydown' && event.key === 'Enter') onTap();
    };
    for (const name of KEY_EVENTS) window.addEventListener(name, hear, true);
    return () => {
      for (const name of KEY_EVENTS) window.removeEventListener(name, hear, true);
    };
  }, [onTap]);
  return (
    <View onStartShouldSetResponder={() => true} onResponderGrant={onTap} style={StyleSheet.absoluteFill} />
  );
}
