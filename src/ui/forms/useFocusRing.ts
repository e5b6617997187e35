import { useRef, useState } from 'react';
import { type BlurEvent, type FocusEvent, StyleSheet } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Listeners = { onFocus?: (event: FocusEvent) => void; onBlur?: (event: BlurEvent) => void };

/**
 * A line around the field that somebody types in. It lies over the field's own border, so that nothing moves. The
 * listeners stay the same.
 */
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
