import type { ReactNode } from 'react';
import { Animated, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { Backdrop } from '@/ui/sheets/Backdrop';
import { useFloatingCard, useFloatingCardMaxHeight } from '@/ui/sheets/floatingCard';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { MenuGlyph } from './MenuGlyph';
import { itemColor, itemRole, type MenuEntry, type MenuItem, menuEntries } from './menuItems';
import { useConfirmPress } from './useConfirmPress';

const MAX_WINDOW_SHARE = 0.62;

type MenuCardProps = {
  items: readonly MenuItem[];
  title?: string;
  emptyContent?: ReactNode;
  onPick: (item: MenuItem) => void;
  onClose: () => void;
};

export function MenuCard({ items, title, emptyContent, onPick, onClose }: MenuCardProps) {
  const { colors } = useTheme();
  const { height } = useWindowDimensions();
  const frame = useSheetFrame(420);
  // The card is mounted only while the menu is open.
  const card = useFloatingCard(frame, true, { followsKeyboard: false });
  const maxHeight = useFloatingCardMaxHeight();
  return (
    <View style={[styles.holder, frame.holder]}>
      <Backdrop onPress={onClose} color={colors.scrim} />
      <Animated.View
        {...arrowKeys}
        accessibilityViewIsModal
        onAccessibilityEscape={onClose}
        style={[card, styles.card, { maxHeight, paddingTop: title ? 18 : 10 }]}
      >
        {!!title && (
          <Text accessibilityRole="header" numberOfLines={2} style={[styles.title, { color: colors.text }]}>
            {title}
          </Text>
        )}
        <ScrollView
          style={[
            styles.list,
            { maxHeight: Math.round(height * MAX_WINDOW_SHARE), backgroundColor: colors.bg },
          ]}
          overScrollMode="never"
          keyboardShouldPersistTaps="handled"
        >
          {items.length
            ? menuEntries(items).map((row) => <CardRow {...row} key={row.key} onPick={onPick} />)
            : emptyContent}
        </ScrollView>
      </Animated.View>
    </View>
  );
}

type CardRowProps = Omit<MenuEntry, 'key'> & { onPick: (item: MenuItem) => void };

function CardRow({ item, heading, hasDivider, onPick }: CardRowProps) {
  const { colors } = useTheme();
  const { icon, subtitle, subtitleLines, leading, selected = false, disabled = false } = item;
  const { label, isConfirming, press } = useConfirmPress(item, () => onPick(item));
  const color = itemColor(item, colors);
  return (
    <>
      {heading && (
        <Text accessibilityRole="header" aria-level={2} style={[styles.heading, { color: colors.textDim }]}>
          {heading}
        </Text>
      )}
      {hasDivider && <View style={[styles.line, { backgroundColor: colors.border }]} />}
      <Touchable
        {...itemRole(item)}
        once
        disabled={disabled}
        onPress={press}
        style={({ pressed }) => [
          styles.row,
          pressed && { backgroundColor: colors.surfaceAlt },
          disabled && styles.disabled,
        ]}
      >
        {leading}
        {icon && <MenuGlyph icon={icon} size={20} color={color} />}
        <View style={styles.texts}>
          <Text
            style={[
              styles.label,
              !!subtitle && styles.labelOverText,
              isConfirming && styles.confirming,
              { color },
            ]}
          >
            {label}
          </Text>
          {!!subtitle && (
            <Text
              numberOfLines={subtitleLines}
              style={[styles.subtitle, { color: selected ? colors.selectedSub : colors.textDim }]}
            >
              {subtitle}
            </Text>
          )}
        </View>
        {selected && <Ionicons name="checkmark" size={20} color={colors.selectedSub} />}
      </Touchable>
    </>
  );
}

const styles = StyleSheet.create({
  holder: { flex: 1, justifyContent: 'flex-end' },
  card: { flexShrink: 1, paddingHorizontal: 10, paddingBottom: 10 },
  title: {
    paddingHorizontal: 12,
    paddingBottom: 12,
    fontSize: 17,
    lineHeight: 23,
    fontWeight: '600',
    textAlign: 'center',
  },
  list: { flexGrow: 0, flexShrink: 1, borderRadius: radius.md },
  heading: { paddingHorizontal: 16, paddingTop: 16, paddingBottom: 6, fontSize: 13 },
  line: { height: StyleSheet.hairlineWidth },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    // The card would clip the browser's focus ring.
    outlineOffset: -2,
  },
  disabled: { opacity: 0.45 },
  texts: { flex: 1, paddingVertical: 10 },
  label: { fontSize: 16, lineHeight: 22 },
  labelOverText: { fontWeight: '500' },
  confirming: { fontWeight: '700' },
  subtitle: { marginTop: 2, fontSize: 14, lineHeight: 20 },
});
