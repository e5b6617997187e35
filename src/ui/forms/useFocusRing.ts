import { useRef, useState } from 'react';
import { type BlurEvent, type FocusEvent, StyleSheet } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Listeners = { onFocus?: (event: FocusEvent) => void; onBlur?: (event: BlurEvent) => void };

/** An outline, because a border would change the layout. `listeners` stay the same between renders. */
export function useFocusRing(ownListeners: Listeners = {}) {
  const { colors } = useTheme();
  const [focused, setFocused] = useState(false);
  const latestListeners = useRef(ownListeners);
  latestListeners.current = ownListeners;
  const [listeners] = useState(() => ({
    onFocus(event: FocusEvent) {
      setFocused(true);
      latestListeners.current.onFocus?.(event);
    },
    onBlur(event: BlurEvent) {
      setFocused(false);
      latestListeners.current.onBlur?.(event);
    },
  }));
  return { ring: focused && [styles.ring, { outlineColor: colors.focusRing }], listeners };
}

const styles = StyleSheet.create({ ring: { outlineStyle: 'solid', outlineWidth: 1, outlineOffset: -1 } });
