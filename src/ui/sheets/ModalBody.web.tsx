import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

const CURRENT_CHOICE =
  '[tabindex="0"][aria-selected="true"], [tabindex="0"][role="radio"][aria-checked="true"]';
const CONTROLS = '[tabindex="0"], input, textarea';

/**
 * A modal that opens focuses the first thing that takes it, which may be a scrolling list or the box around an
 * input. What is meant is the current choice in there, or else the first control.
 */
export function ModalBody({ children }: { children: ReactNode }) {
  return (
    <View onFocus={({ target }) => toControl(target)} style={styles.body}>
      {children}
    </View>
  );
}

function toControl(focused: unknown) {
  if (!(focused instanceof HTMLElement) || focused.matches(CONTROLS)) return;
  // Not at once: the modal would take it for a failure and go on looking.
  queueMicrotask(() => {
    if (document.activeElement !== focused) return;
    const choice = focused.querySelector(CURRENT_CHOICE);
    const control = choice ?? focused.querySelector(CONTROLS);
    // A long text before the first control is to be read from its beginning.
    if (control instanceof HTMLElement) control.focus({ preventScroll: !choice });
  });
}

const styles = StyleSheet.create({ body: { flex: 1 } });
