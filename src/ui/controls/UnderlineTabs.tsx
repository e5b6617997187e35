import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { arrowKeys } from './arrowKeys';
import { Touchable } from './Touchable';
import { CountBadge } from './UnreadBadge';

export type Tab<Key extends string> = {
  key: Key;
  label: string;
  /** What waits there. */
  count?: number;
};

export type UnderlineTabsProps<Key extends string> = {
  /** Spoken: what the tabs are for. */
  label?: string;
  tabs: readonly Tab<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  style?: StyleProp<ViewStyle>;
};

export function UnderlineTabs<Key extends string>(props: UnderlineTabsProps<Key>) {
  const { label, tabs, value, onChange, style } = props;
  const styles = stylesFor(useTheme().colors);
  return (
    <View {...arrowKeys} accessibilityRole="tablist" accessibilityLabel={label} style={[styles.row, style]}>
      {tabs.map(({ key, label: text, count }) => (
        <Touchable
          key={key}
          accessibilityRole="tab"
          accessibilityState={{ selected: key === value }}
          hitSlop={{ top: 4, bottom: 4, left: 14, right: 14 }}
          onPress={() => onChange(key)}
          style={styles.tab}
        >
          <View style={styles.words}>
            <Text style={key === value ? styles.selectedLabel : styles.label}>{text}</Text>
            <CountBadge count={count} />
          </View>
          <View style={key === value ? styles.selectedBar : styles.bar} />
        </Touchable>
      ))}
    </View>
  );
}

const stylesFor = perPalette((colors) => {
  const label = { fontSize: 16, lineHeight: 21, paddingBottom: 8, textAlign: 'center' } as const;
  const bar = { width: 22, height: 2.5, borderRadius: 1.25 };
  return StyleSheet.create({
    row: {
      flexDirection: 'row',
      // Long labels or large texts go on in a second row.
      flexWrap: 'wrap',
      flexShrink: 0,
      columnGap: 28,
      paddingHorizontal: 20,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.border,
    },
    tab: { flexShrink: 1, minHeight: 40, paddingTop: 6, alignItems: 'center', justifyContent: 'flex-end' },
    words: { flexDirection: 'row', alignItems: 'flex-start', gap: 6 },
    label: { ...label, fontWeight: '500', color: colors.textDim },
    selectedLabel: { ...label, fontWeight: '600', color: colors.text },
    bar,
    selectedBar: { ...bar, backgroundColor: colors.text },
  });
});
