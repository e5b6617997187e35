import { useState } from 'react';
import { type BlurEvent, type FocusEvent, StyleSheet } from 'react-native';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Listeners = { onFocus?: (event: FocusEvent) => void; onBlur?: (event: BlurEvent) => void };

/** A line around the field that somebody types in. It lies over the field's own border, so that nothing moves. */
export function useFocusRing({ onFocus, onBlur }: Listeners) {
  const { colors } = useTheme();
  const [focused, setFocused] = useState(false);
  const ring = focused && [styles.ring, { outlineColor: colors.focusRing }];
  return {
    ring,
    listeners: {
      onFocus(event: FocusEvent) {
        setFocused(true);
        onFocus?.(event);
      },
      onBlur(event: BlurEvent) {
        setFocused(false);
        onBlur?.(event);
      },
    },
  };
}

const styles = StyleSheet.create({ ring: { outlineStyle: 'solid', outlineWidth: 1, outlineOffset: -1 } });
