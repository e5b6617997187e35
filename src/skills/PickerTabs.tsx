/*
 * Draws a row of tabs that scrolls sideways. The chosen tab is not stored here: a press only
 * reports its key through `onChange`, and the highlight moves once the caller passes the new
 * `value`.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import type { PickerTab } from '@/skills/pickerLists';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { useTabInView } from '@/ui/controls/useTabInView';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * `Key` ties the three together, so `value` and `onChange` accept only keys that the tabs can
 * have.
 */
type PickerTabsProps<Key extends string> = {
  tabs: readonly PickerTab<Key>[];
  value: Key;
  onChange: (key: Key) => void;
};

export function PickerTabs<Key extends string>({ tabs, value, onChange }: PickerTabsProps<Key>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The hook needs both halves: `rowProps` on the scroll view, and `placeOf` on each tab to report
  // its layout under the same key as `value`.
  const { rowProps, placeOf } = useTabInView(value);
  return (
    <ScrollView
      {...arrowKeys}
      {...rowProps}
      horizontal
      accessibilityRole="tablist"
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.strip}
      contentContainerStyle={styles.row}
    >
      {tabs.map(({ key, label }) => {
        const selected = key === value;
        return (
          <Touchable
            key={key}
            accessibilityRole="tab"
            accessibilityState={{ selected }}
            hitSlop={{ top: 5, bottom: 5 }}
            onPress={() => onChange(key)}
            onLayout={placeOf(key)}
            style={[styles.tab, selected && { backgroundColor: pageSurfaces(colors).chip }]}
          >
            <Text style={[styles.label, { color: selected ? colors.text : colors.textDim }]}>{t(label)}</Text>
          </Touchable>
        );
      })}
    </ScrollView>
  );
}

/**
 * A tab is at least 34 high, and its `hitSlop` adds 5 above and below, which makes 44 to touch.
 * The row's vertical padding of 12 leaves room for that.
 */
const styles = StyleSheet.create({
  strip: { flexGrow: 0, flexShrink: 0 },
  row: { gap: 2, paddingHorizontal: 16, paddingVertical: 12 },
  tab: {
    minHeight: 34,
    justifyContent: 'center',
    paddingHorizontal: 12,
    paddingVertical: 7,
    borderRadius: 17,
    outlineOffset: -2,
  },
  label: { fontSize: 14 },
});
