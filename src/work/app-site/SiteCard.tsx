/*
 * Provides the frame for the site pages: a padded settings group with an optional heading and
 * subtitle, and labelled rows to stack inside it. Both components only lay out what they receive,
 * so state and actions stay with the caller, whose controls arrive as children.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SiteCardProps = { title?: string; subtitle?: string; children: ReactNode };

export function SiteCard({ title, subtitle, children }: SiteCardProps) {
  const { colors } = useTheme();
  return (
    <SettingsGroup padded>
      {title && (
        <Text accessibilityRole="header" aria-level={2} style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
      )}
      {subtitle && <Text style={[styles.dim, { color: colors.textDim }]}>{subtitle}</Text>}
      {children}
    </SettingsGroup>
  );
}

type SiteCardRowProps = { label: string; hint?: string; isLast?: boolean; children: ReactNode };

/**
 * A row can't know its position, so the caller must set isLast on the final one; otherwise a
 * separator is drawn below it, at the end of the card. The children stand side by side under the
 * label and hint.
 */
export function SiteCardRow({ label, hint, isLast = false, children }: SiteCardRowProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.row, !isLast && [styles.separator, { borderBottomColor: colors.border }]]}>
      <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
      {hint && <Text style={[styles.dim, { color: colors.textDim }]}>{hint}</Text>}
      <View style={styles.controls}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  dim: { fontSize: 14, lineHeight: 20 },
  row: { paddingVertical: 12 },
  separator: { borderBottomWidth: StyleSheet.hairlineWidth },
  label: { fontSize: 16, lineHeight: 22 },
  controls: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 8 },
});
