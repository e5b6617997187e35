import { useEffect, useRef } from 'react';
import { type LayoutRectangle, ScrollView, StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import type { PickerTab } from '@/skills/pickerLists';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PickerTabsProps<Key extends string> = {
  tabs: readonly PickerTab<Key>[];
  value: Key;
  onChange: (key: Key) => void;
};

/** What stays free beside a tab that was brought into view. */
const MARGIN = 12;

/** Scrolls a row of tabs until the chosen one is seen whole. */
function useTabInView(value: string) {
  const strip = useRef<ScrollView>(null);
  const seen = useRef({ from: 0, width: 0 });
  const places = useRef(new Map<string, LayoutRectangle>());
  useEffect(() => {
    const place = places.current.get(value);
    const { from, width } = seen.current;
    if (!place || !width || (place.x >= from && place.x + place.width <= from + width)) return;
    strip.current?.scrollTo({ x: Math.max(0, place.x - MARGIN), animated: true });
  }, [value]);
  return { strip, seen: seen.current, places: places.current };
}

/** More tabs than fit: they scroll sideways. */
export function PickerTabs<Key extends string>({ tabs, value, onChange }: PickerTabsProps<Key>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { strip, seen, places } = useTabInView(value);
  return (
    <ScrollView
      {...arrowKeys}
      ref={strip}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }) => {
        seen.from = nativeEvent.contentOffset.x;
      }}
      onLayout={({ nativeEvent }) => {
        seen.width = nativeEvent.layout.width;
      }}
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
            onLayout={({ nativeEvent }) => places.set(key, nativeEvent.layout)}
            style={[styles.tab, selected && { backgroundColor: pageSurfaces(colors).chip }]}
          >
            <Text style={[styles.label, { color: selected ? colors.text : colors.textDim }]}>{t(label)}</Text>
          </Touchable>
        );
      })}
    </ScrollView>
  );
}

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
