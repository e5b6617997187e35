import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

const CONTROLS = '[tabindex="0"], input, textarea';

/**
 * A modal that opens focuses the first thing that takes it, which may be a scrolling list or the box around an
 * input. What is meant is the first control in there.
 */
export function ModalBody({ children }: { children: ReactNode }) {
  return (
    <View onFocus={({ target }) => toFirstControl(target)} style={styles.body}>
      {children}
    </View>
  );
}

function toFirstControl(focused: unknown) {
  if (!(focused instanceof HTMLElement) || focused.matches(CONTROLS)) return;
  focused.querySelector<HTMLElement>(CONTROLS)?.focus();
}

const styles = StyleSheet.create({ body: { flex: 1 } });
