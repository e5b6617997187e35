import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { arrowKeys } from './arrowKeys';
import { Touchable } from './Touchable';
import { CountBadge } from './UnreadBadge';
import { useTabInView } from './useTabInView';

type Tab<Key extends string> = {
  key: Key;
  label: string;
  count?: number;
};

type UnderlineTabsProps<Key extends string> = {
  label?: string;
  tabs: readonly Tab<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  inset?: number;
  style?: StyleProp<ViewStyle>;
};

export function UnderlineTabs<Key extends string>(props: UnderlineTabsProps<Key>) {
  const { label, tabs, value, onChange, inset, style } = props;
  const styles = stylesFor(useTheme().colors);
  const { rowProps, placeOf } = useTabInView(value);
  return (
    <ScrollView
      {...arrowKeys}
      {...rowProps}
      horizontal
      accessibilityRole="tablist"
      accessibilityLabel={label}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={[styles.strip, style]}
      contentContainerStyle={[styles.row, inset !== undefined && { paddingHorizontal: inset }]}
    >
      {tabs.map(({ key, label: text, count }) => (
        <Touchable
          key={key}
          accessibilityRole="tab"
          accessibilityState={{ selected: key === value }}
          hitSlop={{ top: 4, bottom: 4, left: 14, right: 14 }}
          onPress={() => onChange(key)}
          onLayout={placeOf(key)}
          style={styles.tab}
        >
          <View style={styles.words}>
            <Text style={key === value ? styles.selectedLabel : styles.label}>{text}</Text>
            <CountBadge count={count} />
          </View>
          <View style={key === value ? styles.selectedBar : styles.bar} />
        </Touchable>
      ))}
    </ScrollView>
  );
}

const stylesFor = perPalette((colors) => {
  const label = { fontSize: 16, lineHeight: 21, paddingBottom: 8, textAlign: 'center' } as const;
  const bar = { width: 22, height: 2.5, borderRadius: 1.25 };
  return StyleSheet.create({
    strip: {
      flexGrow: 0,
      flexShrink: 0,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.border,
    },
    row: { columnGap: 28, paddingHorizontal: 20 },
    tab: { minHeight: 40, paddingTop: 6, alignItems: 'center', justifyContent: 'flex-end' },
    words: { flexDirection: 'row', alignItems: 'flex-start', gap: 6 },
    label: { ...label, fontWeight: '500', color: colors.textDim },
    selectedLabel: { ...label, fontWeight: '600', color: colors.text },
    bar,
    selectedBar: { ...bar, backgroundColor: colors.text },
  });
});
