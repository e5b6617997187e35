import { useRef, useState } from 'react';
import { type BlurEvent, type FocusEvent, StyleSheet } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Listeners = { onFocus?: (event: FocusEvent) => void; onBlur?: (event: BlurEvent) => void };

/** An outline, because a border would change the layout. `listeners` stay the same between renders. */
export function useFocusRing(own: Listeners) {
  const { colors } = useTheme();
  const [focused, setFocused] = useState(false);
  const newest = useRef(own);
  newest.current = own;
  const [listeners] = useState(() => ({
    onFocus(event: FocusEvent) {
      setFocused(true);
      newest.current.onFocus?.(event);
    },
    onBlur(event: BlurEvent) {
      setFocused(false);
      newest.current.onBlur?.(event);
    },
  }));
  return { ring: focused && [styles.ring, { outlineColor: colors.focusRing }], listeners };
}

const styles = StyleSheet.create({ ring: { outlineStyle: 'solid', outlineWidth: 1, outlineOffset: -1 } });
