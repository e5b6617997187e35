/*
 * Lays out one row of a file list: art, title with up to three lines of detail, a value and a menu
 * button. The main area and the menu button are separate touchables side by side, so that each has
 * its own press target and its own name for screen readers. In selection mode the main area turns
 * into a checkbox with a tick and the menu disappears. The colours come from the current palette
 * through `stylesOf`, which `AccessMark` shares.
 */
import type { ReactNode } from 'react';
import { type GestureResponderEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { MORE_ICON } from '@/ui/icons/menuIcons';
import { SelectTick } from '@/ui/selection/SelectionActions';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { useLargeTextLayout } from '@/ui/theme/useFontFactor';

/**
 * Side of the square that holds `art`. Callers need it to draw at the right size, since the square
 * clips whatever is larger.
 */
export const ROW_ART_SIZE = 48;
const LONG_PRESS_MS = 350;

export type AccessLine = { icon: IconName; label: string };

type FileListRowProps = {
  /**
   * Decoration only: it is hidden from screen readers and takes no touches, so presses on it reach
   * the row.
   */
  art?: ReactNode;
  /** Draws a border around `art`. */
  framed?: boolean;
  /**
   * Shortened in the middle, which keeps the extension in view. A missing or empty title shows as
   * a dash.
   */
  title?: string | null;
  subtitle?: string;
  /** Where the file comes from: "From “Holiday plans”". */
  source?: string;
  access?: AccessLine;
  /** At the right edge, e.g. the size. */
  value?: string;
  /**
   * Replaces the menu button with a tick, even if `onMore` is given.
   */
  selMode?: boolean;
  /**
   * Has an effect only together with `selMode`.
   */
  checked?: boolean;
  onPress?: () => void;
  onLongPress?: (event: GestureResponderEvent) => void;
  /**
   * Its presence makes the menu button appear. Without it, a row that has a value gets an empty
   * box of the same size instead.
   */
  onMore?: (event: GestureResponderEvent) => void;
  /**
   * Read out before the title, so "More" and "report.pdf" become "More report.pdf". Empty parts
   * are dropped and leave no stray space.
   */
  moreLabel?: string;
  style?: StyleProp<ViewStyle>;
};

export function FileListRow({
  art,
  framed = true,
  title,
  subtitle,
  source,
  access,
  value,
  selMode = false,
  checked = false,
  onPress,
  onLongPress,
  onMore,
  moreLabel = '',
  style,
}: FileListRowProps) {
  const { colors } = useTheme();
  const styles = stylesOf(colors);
  // With large text the value would squeeze the title, so it moves from the right edge to a line
  // of its own below the other texts. The two conditions exclude each other, and the value is
  // drawn once.
  const hasLargeText = useLargeTextLayout();
  // The checked state is passed only with the checkbox role, so ordinary rows are announced as
  // plain buttons. `as const` keeps the roles as literal types, which the touchable's props
  // require.
  const role = selMode
    ? ({ accessibilityRole: 'checkbox', accessibilityState: { checked } } as const)
    : ({ accessibilityRole: 'button' } as const);
  return (
    <View style={[styles.row, style]}>
      <Touchable
        {...role}
        delayLongPress={LONG_PRESS_MS}
        onPress={onPress}
        onLongPress={onLongPress}
        style={styles.main}
      >
        {selMode && <SelectTick checked={checked} />}
        <View aria-hidden style={[styles.art, framed && styles.framed]}>
          {art}
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={1} ellipsizeMode="middle" style={styles.title}>
            {title || '—'}
          </Text>
          {!!subtitle && (
            <Text numberOfLines={2} style={styles.line}>
              {subtitle}
            </Text>
          )}
          {!!source && (
            <Text numberOfLines={1} style={styles.line}>
              {source}
            </Text>
          )}
          {access && <AccessMark {...access} />}
          {!!value && hasLargeText && <Text style={styles.line}>{value}</Text>}
        </View>
        {!!value && !hasLargeText && <Text style={styles.value}>{value}</Text>}
      </Touchable>
      {/* Keeps the values of all rows in one column, with and without a menu. */}
      {!selMode && !onMore && !!value && <View style={styles.more} />}
      {!selMode && onMore && (
        <Touchable
          rippleBorderless
          accessibilityLabel={[moreLabel, title].filter(Boolean).join(' ')}
          onPress={onMore}
          style={styles.more}
        >
          <Ionicons name={MORE_ICON} size={18} color={colors.textDim} />
        </Touchable>
      )}
    </View>
  );
}

/**
 * Icon and label of who may open a work. It is exported for use outside the row and needs nothing
 * from it. A long label shrinks and is cut at one line, while the icon keeps its size.
 */
export function AccessMark({ icon, label }: AccessLine) {
  const { colors } = useTheme();
  const styles = stylesOf(colors);
  return (
    <View style={styles.access}>
      <Ionicons name={icon} size={12} color={colors.textDim} />
      <Text numberOfLines={1} style={[styles.line, styles.accessLabel]}>
        {label}
      </Text>
    </View>
  );
}

/**
 * The minimum row height of 68 is the art's 48 plus the padding of 10 above and below. `minWidth:
 * 0` lets long texts be cut instead of pushing the value out of the row. The negative
 * `outlineOffset` draws the focus outline inside the touchable, where neighbours can't cover it.
 * `more` also sizes the empty box, so changing its width moves both kinds of row alike.
 */
const stylesOf = perPalette((colors) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', minHeight: 68 },
    main: {
      flex: 1,
      minWidth: 0,
      alignSelf: 'stretch',
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingVertical: 10,
      paddingLeft: 12,
      paddingRight: 4,
      outlineOffset: -2,
    },
    art: {
      width: ROW_ART_SIZE,
      height: ROW_ART_SIZE,
      borderRadius: 8,
      overflow: 'hidden',
      backgroundColor: colors.surfaceHi,
      pointerEvents: 'none',
    },
    framed: { borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
    texts: { flex: 1, minWidth: 0 },
    title: { fontSize: 16, lineHeight: 22, color: colors.text },
    line: { fontSize: 13, lineHeight: 18, color: colors.textDim },
    value: { marginLeft: 'auto', paddingRight: 8, fontSize: 13, lineHeight: 18, color: colors.textDim },
    access: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    accessLabel: { flexShrink: 1 },
    more: { width: 44, height: 44, marginRight: 2, alignItems: 'center', justifyContent: 'center' },
  }),
);
