import { type ReactNode, useEffect, useId, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { coverPage, uncoverPage } from './coverPage';

const CURRENT_CHOICE =
  '[tabindex="0"][aria-current="true"], [tabindex="0"][aria-selected="true"], [tabindex="0"][role="radio"][aria-checked="true"]';
const CONTROLS = '[tabindex="0"], input, textarea';
const HEADING = 'h1, h2, h3, [role="heading"]';

/**
 * A modal that opens focuses the first thing that takes it, which may be a scrolling list or the box around an
 * input. What is meant is the current choice in there, or else the first control. To that also lead the keys that walk
 * out at the end.
 */
export function ModalBody({ children }: { children: ReactNode }) {
  const body = useRef<View>(null);
  const headingId = useId();
  const hasOpened = useRef(false);
  useEffect(() => {
    if (body.current instanceof Element) nameByHeading(body.current, headingId);
  });
  useCoveredPage(body);
  return (
    <View
      ref={body}
      onFocus={({ target }) => {
        toControl(target, hasOpened.current ? CONTROLS : CURRENT_CHOICE);
        hasOpened.current = true;
      }}
      style={styles.body}
    >
      {children}
    </View>
  );
}

function useCoveredPage(body: { readonly current: unknown }) {
  const layer = useRef<Element>(null);
  // Not sooner: the modal has yet to see what had the focus. And it gives the focus back after layout effects.
  useEffect(() => {
    layer.current = body.current instanceof Element ? body.current : null;
    if (!layer.current) return;
    // It would be one only after it has slid in.
    layer.current.closest('[aria-modal]')?.setAttribute('role', 'dialog');
    coverPage(layer.current);
  }, [body]);
  useLayoutEffect(
    () => () => {
      if (layer.current) uncoverPage(layer.current);
    },
    [],
  );
}

/** Unless it was given a name of its own. */
function nameByHeading(body: Element, id: string) {
  const dialog = body.closest('[aria-modal]');
  const heading = dialog?.querySelector(HEADING);
  if (!dialog || !heading || dialog.hasAttribute('aria-label')) return;
  heading.id ||= id;
  dialog.setAttribute('aria-labelledby', heading.id);
}

function toControl(focused: unknown, wanted: string) {
  if (!(focused instanceof HTMLElement) || focused.matches(CONTROLS)) return;
  // Not at once: the modal would take it for a failure and go on looking.
  queueMicrotask(() => {
    if (document.activeElement !== focused) return;
    const choice = focused.querySelector(wanted);
    const control = choice ?? focused.querySelector(CONTROLS);
    // A long text before the first control is to be read from its beginning.
    if (control instanceof HTMLElement) control.focus({ preventScroll: !choice });
  });
}

const styles = StyleSheet.create({ body: { flex: 1 } });
