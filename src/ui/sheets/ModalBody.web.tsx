/*
 * In browsers, looks up the dialog around the content after rendering and points its
 * `aria-labelledby` to the first heading inside.
 */
import { type ReactNode, useEffect, useId, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

/** Names the dialog by its heading, unless it has an aria-label. */
export function ModalBody({ children }: { children: ReactNode }) {
  const body = useRef<View>(null);
  const headingId = useId();
  // Has no dependency list, so a heading that appears in a later render of this component is
  // found, too.
  useEffect(() => {
    const dialog = body.current instanceof Element ? body.current.closest('[aria-modal]') : null;
    const heading = dialog?.querySelector('h1, h2, h3, [role="heading"]');
    if (!dialog || !heading || dialog.hasAttribute('aria-label')) return;
    // A heading without an id has an empty string here, which `||=` replaces. An existing id
    // stays.
    heading.id ||= headingId;
    dialog.setAttribute('aria-labelledby', heading.id);
  });
  return (
    <View ref={body} style={styles.body}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ body: { flex: 1 } });
