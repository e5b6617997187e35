/*
 * Draws the items of one menu section, either as rows in a list or as pills side by side.
 * `AtMenuEntries` chooses the component and binds each item to `onSelect`; both components scroll
 * into view when they become active. Being selected is a property of the item, while being active
 * depends on `activeKey`, so the two marks can be on different entries.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { keepInView } from '@/ui/controls/menuFocus';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { AtMenuItem } from './atMenu';
import { RowLeading } from './RowLeading';

/**
 * The least height of a row. The menu also multiplies it to reserve room while a section loads, so
 * a change here affects both.
 */
export const ROW_HEIGHT = 34;

type EntriesProps = {
  items: readonly AtMenuItem[];
  /** Side by side instead of in a list. */
  pills: boolean;
  /**
   * Compared with the `key` of each item. Null matches none, so nothing is highlighted or
   * scrolled.
   */
  activeKey: string | null;
  onSelect: (item: AtMenuItem) => void;
};

export const AtMenuEntries = ({ items, pills, activeKey, onSelect }: EntriesProps) => (
  <View style={pills && styles.pills}>
    {items.map((item) => {
      // `Pill` and `Row` take the same props, so they can be swapped here. When `pills` changes,
      // React mounts new entries, as the component type differs even though the key stays.
      const Entry = pills ? Pill : Row;
      return (
        <Entry key={item.key} item={item} active={item.key === activeKey} onPress={() => onSelect(item)} />
      );
    })}
  </View>
);

type EntryProps = { item: AtMenuItem; active: boolean; onPress: () => void };

function useScrollIntoView(active: boolean) {
  const ref = useRef<View>(null);
  // Runs after the entry is mounted, when the ref is set, and again only when `active` changes.
  // Other renders therefore leave the user's own scrolling alone.
  useEffect(() => {
    if (active) keepInView(ref.current);
  }, [active]);
  return ref;
}

function Row({ item, active, onPress }: EntryProps) {
  const { colors } = useTheme();
  // The checkmark of a selected item takes the place of the chevron, which is left for `picker`
  // items.
  const { label, hint, selected, type } = item;
  return (
    <Touchable
      ref={useScrollIntoView(active)}
      accessibilityState={{ selected }}
      onPress={onPress}
      style={({ pressed }) => [styles.row, (pressed || active) && { backgroundColor: colors.surfaceAlt }]}
    >
      <RowLeading item={item} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.label, { color: colors.text }]}>
          {label}
        </Text>
        {hint !== '' && (
          <Text numberOfLines={1} style={[styles.hint, { color: colors.textDim }]}>
            {hint}
          </Text>
        )}
      </View>
      {selected ? (
        <Ionicons name="checkmark" size={16} color={colors.selectedSub} />
      ) : (
        type === 'picker' && <Ionicons name="chevron-forward" size={15} color={colors.textDim} />
      )}
    </Touchable>
  );
}

function Pill({ item, active, onPress }: EntryProps) {
  const { colors, scheme } = useTheme();
  const { label, selected } = item;
  // Selected wins over active. The two digits added to the colour are its alpha: `2E` is 46 of
  // 255, about 18 %, and `17` is 23 of 255, about 9 %. This needs `selectedSub` to be a hex colour
  // of six digits.
  const pillColors = selected
    ? {
        backgroundColor: colors.selectedSub + (scheme === 'dark' ? '2E' : '17'),
        borderColor: colors.selectedSub,
      }
    : {
        backgroundColor: active ? colors.surfaceHi : colors.surfaceAlt,
        borderColor: active ? colors.borderHi : 'transparent',
      };
  return (
    <Touchable
      ref={useScrollIntoView(active)}
      accessibilityLabel={label}
      accessibilityState={{ selected }}
      onPress={onPress}
      style={({ pressed }) => [styles.pill, pillColors, { opacity: pressed ? 0.72 : 1 }]}
    >
      <RowLeading item={item} />
      <Text
        numberOfLines={1}
        style={[styles.pillLabel, { color: selected ? colors.selectedSub : colors.text }]}
      >
        {label}
      </Text>
      {selected && <Ionicons name="checkmark" size={14} color={colors.selectedSub} />}
    </Touchable>
  );
}

/**
 * The hint shrinks 1000 times as readily as the label, so a long line loses its hint first. If
 * both are 100 wide and 50 too much, the hint gives up about 49.95 of it.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 8,
    paddingVertical: 5,
    borderRadius: radius.md,
  },
  texts: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  label: { flexShrink: 1, fontSize: 14.5, lineHeight: 20, fontWeight: '500' },
  hint: { flexShrink: 1000, minWidth: 0, fontSize: 12, lineHeight: 16 },
  pills: { flexDirection: 'row', gap: 6 },
  pill: {
    flex: 1,
    minWidth: 0,
    minHeight: 38,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderRadius: radius.md,
    borderWidth: StyleSheet.hairlineWidth,
  },
  pillLabel: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
