import { useEffect, useState } from 'react';
import { Animated, ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useNativeDriver } from '@/ui/motion';
import { Backdrop } from '@/ui/sheets/Backdrop';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import { MenuGlyph } from './MenuGlyph';
import { itemColor, itemRole, type MenuItem, menuEntries } from './menuItems';
import {
  expectedPopoverHeight,
  type MenuAlign,
  type MenuAnchor,
  POPOVER_ROW_HEIGHT,
  placePopover,
  popoverListLimit,
} from './menuPlacement';
import { useConfirmPress } from './useConfirmPress';

type MenuPopoverProps = {
  items: readonly MenuItem[];
  anchor: MenuAnchor;
  align?: MenuAlign;
  caption?: string;
  onPick: (item: MenuItem) => void;
  onClose: () => void;
};

export function MenuPopover({ items, anchor, align, caption, onPick, onClose }: MenuPopoverProps) {
  const { colors } = useTheme();
  const { width, height, fontScale } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const [measured, setMeasured] = useState<number | null>(null);
  const window = { width, height, top, bottom };
  const expected = measured ?? expectedPopoverHeight(items.length, fontScale || 1);
  const { origin, ...place } = placePopover(anchor, align, window, expected);
  const entry = useSpringIn();

  return (
    <>
      <Backdrop onPress={onClose} />
      <Animated.View
        {...arrowKeys}
        accessibilityViewIsModal
        onAccessibilityEscape={onClose}
        onLayout={({ nativeEvent }) => setMeasured(nativeEvent.layout.height)}
        style={[
          styles.popover,
          place,
          pageCard(colors),
          {
            transformOrigin: `${origin.horizontal} ${origin.vertical}`,
            opacity: entry,
            transform: [{ scale: entry.interpolate({ inputRange: [0, 1], outputRange: [0.9, 1] }) }],
          },
        ]}
      >
        <ScrollView
          style={{ maxHeight: popoverListLimit(window) }}
          contentContainerStyle={styles.list}
          overScrollMode="never"
          keyboardShouldPersistTaps="handled"
        >
          {!!caption && (
            <Text numberOfLines={1} style={[styles.caption, { color: colors.textDim }]}>
              {caption}
            </Text>
          )}
          {menuEntries(items).map(({ key, item, heading }, position) => (
            <PopoverRow
              key={key}
              item={item}
              heading={heading}
              isFirst={position === 0}
              onPress={() => onPick(item)}
            />
          ))}
        </ScrollView>
      </Animated.View>
    </>
  );
}

type PopoverRowProps = { item: MenuItem; heading: string | null; isFirst: boolean; onPress: () => void };

function PopoverRow({ item, heading, isFirst, onPress }: PopoverRowProps) {
  const { colors } = useTheme();
  const { icon, selected = false, disabled = false } = item;
  const { label, isConfirming, press } = useConfirmPress(item, onPress);
  const color = itemColor(item, colors);
  return (
    <>
      {heading && (
        <Text
          accessibilityRole="header"
          aria-level={2}
          numberOfLines={1}
          style={[styles.heading, isFirst && styles.firstHeading, { color: colors.textDim }]}
        >
          {heading}
        </Text>
      )}
      <Touchable
        {...itemRole(item)}
        once
        disabled={disabled}
        rippleColor={colors.scheme === 'light' ? 'rgba(0,0,0,0.08)' : undefined}
        onPress={press}
        style={[styles.row, disabled && styles.disabled]}
      >
        {icon && <MenuGlyph icon={icon} size={20} color={color} />}
        <Text style={[styles.label, isConfirming && styles.confirming, { color }]}>{label}</Text>
        {selected && <Ionicons name="checkmark" size={19} color={colors.selectedSub} />}
      </Touchable>
    </>
  );
}

function useSpringIn() {
  const reducedMotion = useReducedMotion();
  const [entry] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (reducedMotion) {
      entry.setValue(1);
      return;
    }
    const spring = Animated.spring(entry, {
      toValue: 1,
      damping: 18,
      stiffness: 260,
      mass: 0.7,
      useNativeDriver,
    });
    spring.start();
    return spring.stop;
  }, [reducedMotion, entry]);
  return entry;
}

const styles = StyleSheet.create({
  popover: {
    position: 'absolute',
    borderRadius: radius.xl,
    overflow: 'hidden',
    boxShadow: '0 8px 24px rgba(0,0,0,0.16)',
  },
  list: { paddingVertical: 8 },
  caption: { paddingHorizontal: 16, paddingTop: 6, paddingBottom: 8, fontSize: 13 },
  heading: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 6, fontSize: 13 },
  firstHeading: { paddingTop: 6 },
  row: {
    minHeight: POPOVER_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 8,
    // The card would clip the browser's focus ring.
    outlineOffset: -2,
  },
  label: { flex: 1, fontSize: 16 },
  confirming: { fontWeight: '700' },
  disabled: { opacity: 0.45 },
});
