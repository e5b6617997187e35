/*
 * Draws one block of rows for a panel: an optional heading, a rounded box and an optional note
 * underneath. Callers pass plain rows as children, and the lines between them are added here.
 */
import { Children, isValidElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PanelGroupProps = {
  title?: string;
  note?: string;
  children: ReactNode;
};

/**
 * `Children.toArray` drops null and false children, so an absent conditional row leaves no empty
 * wrapper and no stray line. With three rows, lines sit above the second and third. Elements hand
 * their keys on to the wrappers, so rows keep their state when others come or go.
 */
export function PanelGroup({ title, note, children }: PanelGroupProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.section}>
      {title && (
        <Text accessibilityRole="header" aria-level={2} style={[styles.title, { color: colors.textDim }]}>
          {title}
        </Text>
      )}
      <View style={[styles.group, { backgroundColor: colors.bg }]}>
        {Children.toArray(children).map((row, index) => (
          <View
            key={isValidElement(row) ? row.key : index}
            style={index > 0 && [styles.line, { borderTopColor: colors.border }]}
          >
            {row}
          </View>
        ))}
      </View>
      {note && <Text style={[styles.note, { color: colors.textDim }]}>{note}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { marginTop: 18 },
  title: { marginBottom: 8, marginHorizontal: 4, fontSize: 13, lineHeight: 18 },
  group: { borderRadius: radius.md, overflow: 'hidden' },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  note: { marginTop: 8, marginHorizontal: 4, fontSize: 13, lineHeight: 19 },
});
