import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type EmptyNoteProps = { title?: string; text?: string; children?: ReactNode };

/** Stands in an empty list or section; on a page of settings, in its card. An empty page is a `CenteredPage`. */
export function EmptyNote({ title, text, children }: EmptyNoteProps) {
  const { colors, font } = useTheme();
  return (
    <View style={styles.note}>
      {!!title && (
        <Text accessibilityRole="header" aria-level={2} style={[font.bodyStrong, styles.text]}>
          {title}
        </Text>
      )}
      {!!text && <Text style={[styles.text, styles.line, { color: colors.textDim }]}>{text}</Text>}
      {children && <View style={styles.action}>{children}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  note: { alignItems: 'center', gap: space.xs, paddingHorizontal: space.xl, paddingVertical: space.xxl },
  text: { textAlign: 'center' },
  line: { fontSize: 14, lineHeight: 20 },
  action: { marginTop: space.md },
});
