/*
 * Draws the menu that `buildAtMenu` has computed, as a card of limited height whose content
 * scrolls. Each section gets its title, a loading line if it waits for data, and its entries. If
 * no section is left, two buttons for the full lists appear instead. The component has no state of
 * its own: a chosen item goes out through `onSelect`, and a wish for a full list through
 * `onOpenPicker`.
 */
import { Fragment } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useUiLanguage } from '@/i18n/translation';
import { keepFocusProps } from '@/ui/controls/menuFocus';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import type { ThemeColors } from '@/ui/theme/palettes';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AtMenuEntries, ROW_HEIGHT } from './AtMenuEntries';
import {
  type AtMenu,
  type AtMenuItem,
  type AtMenuSection,
  atMenuCopy,
  type PickerKind,
  ROWS_WITHOUT_SEARCH,
} from './atMenu';

type ComposerAtMenuProps = {
  menu: AtMenu;
  /**
   * Limits the whole card; what does not fit is reached by scrolling.
   */
  maxHeight?: number;
  onSelect: (item: AtMenuItem) => void;
  /**
   * Called by the links beside the titles, the footer and the buttons of `NoMatches`. A menu item
   * of type `picker` goes through `onSelect` instead, like the other items.
   */
  onOpenPicker: (kind: PickerKind) => void;
  /** The item that Enter selects; null on phones. */
  activeKey?: string | null;
};

/**
 * Pills need both checks. A search can leave one scenario and one `picker` item in `modes`, which
 * makes two items as well, so the number alone would not do. The footer needs at least one item,
 * since `NoMatches` already offers both lists when there is none.
 */
export function ComposerAtMenu({
  menu: { sections, items, searching },
  maxHeight = 276,
  onSelect,
  onOpenPicker,
  activeKey = null,
}: ComposerAtMenuProps) {
  const { colors } = useTheme();
  const copy = atMenuCopy(useUiLanguage());
  // Takes a style because the line has other margins between sections than above the footer.
  const renderSeparator = (style: StyleProp<ViewStyle>) => (
    <View style={[styles.separator, { backgroundColor: colors.border }, style]} />
  );
  // `keyboardShouldPersistTaps` lets a tap reach its entry while the keyboard is open. With the
  // default of React Native, the first tap would only close the keyboard.
  return (
    <View
      {...keepFocusProps}
      accessibilityLabel={copy.ariaLabel}
      style={[styles.card, cardStyle(colors), { maxHeight }]}
    >
      <ScrollView
        keyboardShouldPersistTaps="always"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.content}
      >
        {sections.length === 0 && <NoMatches onOpenPicker={onOpenPicker} />}
        {sections.map((section, index) => (
          <Fragment key={section.key}>
            {index > 0 && renderSeparator(styles.betweenSections)}
            <SectionTitle section={section} onOpenPicker={onOpenPicker} />
            {section.loading && (
              <Text style={[styles.loading, !searching && styles.reservedHeight, { color: colors.textDim }]}>
                {copy.loading}
              </Text>
            )}
            <AtMenuEntries
              pills={fitsInOneLine(section) && !searching}
              items={section.items}
              activeKey={activeKey}
              onSelect={onSelect}
            />
          </Fragment>
        ))}
        {searching && items.length > 0 && (
          <>
            {renderSeparator(styles.beforeFooter)}
            <View style={styles.footer}>
              <Link label={`${copy.connectors} · ${copy.all} ›`} onPress={() => onOpenPicker('connectors')} />
              <Link label={`${copy.skills} · ${copy.all} ›`} onPress={() => onOpenPicker('skills')} />
            </View>
          </>
        )}
      </ScrollView>
    </View>
  );
}

/** Two modes fit side by side. */
const fitsInOneLine = ({ key, items }: AtMenuSection) => key === 'modes' && items.length === 2;

/**
 * Holds what depends on the theme. `StyleSheet.create` below runs once, when the module is loaded,
 * and cannot know the colours.
 */
const cardStyle = (colors: ThemeColors): ViewStyle => ({
  backgroundColor: colors.scheme === 'dark' ? colors.surface : colors.bg,
  borderColor: colors.border,
});

/**
 * With a menu from `buildAtMenu` this appears only during a search: without a query, the sections
 * for connectors and skills always have an item or are loading. The two kinds are also keys of the
 * copy, so `copy[kind]` gives the text of each button.
 */
function NoMatches({ onOpenPicker }: Pick<ComposerAtMenuProps, 'onOpenPicker'>) {
  const { colors } = useTheme();
  const copy = atMenuCopy(useUiLanguage());
  return (
    <View style={styles.noMatches}>
      <Text style={[styles.noMatchesText, { color: colors.textDim }]}>{copy.noMatches}</Text>
      {(['connectors', 'skills'] as const).map((kind) => (
        <Touchable
          key={kind}
          hitSlop={6}
          onPress={() => onOpenPicker(kind)}
          style={({ pressed }) => [
            styles.chip,
            { backgroundColor: colors.surfaceAlt, opacity: pressed ? 0.65 : 1 },
          ]}
        >
          <Text style={[styles.chipText, { color: colors.text }]}>{copy[kind]}</Text>
        </Touchable>
      ))}
    </View>
  );
}

function SectionTitle({
  section: { title, moreKind, moreLabel },
  onOpenPicker,
}: Pick<ComposerAtMenuProps, 'onOpenPicker'> & { section: AtMenuSection }) {
  const { colors } = useTheme();
  // The section `modes` has an empty title and so gets no header at all, not even an empty line.
  if (!title) return null;
  // The link needs both its kind and its label. A screen reader hears "All Connectors" or "All
  // Skills", because the visible "All" is the same in both sections.
  return (
    <View style={styles.header}>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.textDim }]}>
        {title}
      </Text>
      {moreKind && moreLabel && (
        <Link
          label={moreLabel}
          accessibilityLabel={`${moreLabel} ${title}`}
          chevron
          onPress={() => onOpenPicker(moreKind)}
        />
      )}
    </View>
  );
}

/**
 * `chevron` is off unless asked for, as the labels in the footer already end in "›".
 */
type LinkProps = { label: string; accessibilityLabel?: string; chevron?: boolean; onPress: () => void };

function Link({ label, accessibilityLabel = label, chevron = false, onPress }: LinkProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel={accessibilityLabel}
      hitSlop={8}
      onPress={onPress}
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    >
      <Text style={[styles.linkText, { color: colors.textDim }]}>{label}</Text>
      {chevron && <Ionicons name="chevron-forward" size={13} color={colors.textDim} />}
    </Touchable>
  );
}

/**
 * `reservedHeight` is 3 × 34 = 102, the least height of a section with its full three rows. It is
 * used only without a search, because then at most three rows take the place of the loading line.
 * `overflow: 'hidden'` cuts scrolled content off at the rounded corners.
 */
const styles = StyleSheet.create({
  card: {
    // On small phones there is little room above the keyboard, so the menu shrinks instead of the message.
    flexShrink: 1000,
    marginBottom: space.xs,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.lg,
    overflow: 'hidden',
    boxShadow: '0 4px 12px rgba(0,0,0,0.1)',
  },
  content: { padding: 6 },
  separator: { height: StyleSheet.hairlineWidth },
  betweenSections: { marginVertical: 3 },
  beforeFooter: { marginTop: 4, marginBottom: 6 },
  noMatches: { flexDirection: 'row', alignItems: 'center', gap: 6, padding: 8 },
  noMatchesText: { flex: 1, fontSize: 13 },
  chip: { paddingHorizontal: 9, paddingVertical: 5, borderRadius: 8 },
  chipText: { fontSize: 12.5, fontWeight: '500' },
  header: { minHeight: 24, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 8 },
  title: { flex: 1, fontSize: 11.5, fontWeight: '600' },
  link: { minHeight: 24, flexDirection: 'row', alignItems: 'center' },
  linkText: { fontSize: 12, fontWeight: '500' },
  pressed: { opacity: 0.6 },
  loading: { paddingHorizontal: 8, paddingVertical: 6, fontSize: 12.5 },
  // The menu grows upwards. A fixed minimum height keeps its items from moving away under the finger.
  reservedHeight: { minHeight: ROWS_WITHOUT_SEARCH * ROW_HEIGHT },
  footer: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: 14,
    paddingHorizontal: 8,
  },
});
