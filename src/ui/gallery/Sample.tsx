/*
 * Puts a titled block around the examples of a section, stacked by default or in a wrapping row
 * when `row` is set.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SampleProps = {
  title: string;
  row?: boolean;
  children: ReactNode;
};

/**
 * The title is marked as a level 2 heading, so screen readers can move between samples. Without
 * `row`, the inner style is `false`, which React Native ignores.
 */
export function Sample({ title, row = false, children }: SampleProps) {
  const { font } = useTheme();
  return (
    <View style={styles.sample}>
      <Text accessibilityRole="header" aria-level={2} style={font.label}>
        {title}
      </Text>
      <View style={row && styles.row}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  sample: { gap: space.sm },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.md },
});
