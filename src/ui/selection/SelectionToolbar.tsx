/*
 * Lays out its children in a centred row under a hairline border; it sits in the normal layout
 * flow, so it takes up space instead of covering content.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function SelectionToolbar({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return <View style={[styles.bar, { borderTopColor: colors.border }]}>{children}</View>;
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    justifyContent: 'center',
    gap: space.md,
    paddingVertical: space.md,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
