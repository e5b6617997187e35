/*
 * Draws one place of the picker in one of three layouts. An unselectable row is a single button
 * that opens the screen, a normal row is a single radio button or checkbox, and a row with several
 * choices and an `open` action is split into a checkbox and a button. `Content` draws the same
 * glyph, texts and marks in all of them. The menu is a sibling of these touch areas, so pressing
 * it doesn't select or open the place.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CloudGlyph, DeviceGlyph } from '@/computers/ComputerGlyphs';
import { useComputersCopy } from '@/computers/computersCopy';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PickerRowMenu } from './PickerRowMenu';
import type { PickerPlace } from './pickerTypes';

export const PICKER_ROW_HEIGHT = 48;
/**
 * Also used for indenting: an unselectable row in a list with checkboxes starts at 48 + 2 = 50,
 * the same as content that follows a tick column and its own padding of 2.
 */
const TICK_WIDTH = 48;

type PickerRowProps = {
  place: PickerPlace;
  /** Several places can be ticked. */
  multiple: boolean;
  /** The row can only open the computer's screen. */
  isUnselectable?: boolean;
};

/**
 * With single choice, `open` is used only for unselectable rows; otherwise a press anywhere
 * outside the menu selects the place.
 */
export function PickerRow({ place, multiple, isUnselectable = false }: PickerRowProps) {
  const { colors } = useTheme();
  const copy = useComputersCopy();
  // Kept at the row so that pressing the open part tints the full width, including the checkbox
  // beside it. The checkbox tints just itself.
  const [isPressed, setPressed] = useState(false);
  const { label, sub, online, busy, disabled, selected = false, open, menu, onPress } = place;

  // A separate checkbox contains no text, so it needs this label. Missing parts are dropped
  // together with their separator: an offline place with label A and sub B gives "A · B".
  const spoken = [label, online && copy.online, sub].filter(Boolean).join(' · ');
  /** The checkbox selects the computer, and the rest of the row opens its screen. */
  const hasSeparateTick = multiple && open !== undefined;
  // Shared by all touch areas of the row, so that each one reports being disabled or busy.
  const state = { disabled, busy };
  // For the part of the row that opens the computer's screen.
  const openProps = {
    accessibilityState: state,
    disabled: disabled || !open,
    onPress: open?.onPress,
    onPressIn: () => setPressed(true),
    onPressOut: () => setPressed(false),
  };
  // The chosen look belongs to single choice. With several choices the checkbox already shows the
  // selection.
  const content = <Content place={place} chosen={selected && !multiple} />;
  const tick = <Ionicons name={selected ? 'checkbox' : 'square-outline'} size={21} color={colors.text} />;
  return (
    <View style={[styles.row, isPressed && { backgroundColor: colors.surfaceAlt }]}>
      {isUnselectable && (
        <Touchable {...openProps} style={[styles.content, multiple ? styles.indented : styles.plain]}>
          {content}
        </Touchable>
      )}
      {!isUnselectable && (
        <Touchable
          accessibilityRole={multiple ? 'checkbox' : 'radio'}
          accessibilityLabel={hasSeparateTick ? spoken : undefined}
          accessibilityState={{ ...state, checked: selected }}
          disabled={disabled}
          onPress={onPress}
          style={({ pressed }) => [
            hasSeparateTick ? styles.tick : [styles.content, !multiple && styles.plain],
            pressed && { backgroundColor: colors.surfaceAlt },
            disabled && multiple && styles.disabled,
          ]}
        >
          {multiple && <View style={styles.tickMark}>{tick}</View>}
          {!hasSeparateTick && content}
        </Touchable>
      )}
      {!isUnselectable && hasSeparateTick && (
        <Touchable {...openProps} style={styles.content}>
          <ScreenReaderText>{copy.view}</ScreenReaderText>
          {content}
        </Touchable>
      )}
      {menu && <PickerRowMenu menu={menu} disabled={disabled} />}
    </View>
  );
}

/**
 * Returns a fragment, so its parts become direct children of the touch area and use that area's
 * row direction and gap.
 */
function Content({ place, chosen }: { place: PickerPlace; chosen: boolean }) {
  const { colors } = useTheme();
  const copy = useComputersCopy();
  const { label, sub, glyph, online, away, dim, busy } = place;
  // Being chosen outranks being dim, so a chosen place keeps the selection colour even when it is
  // dimmed.
  const color = chosen ? colors.selected : dim ? colors.textDim : colors.text;
  // `knockout` matches the background of the list that the rows lie on.
  const look = { size: 20, color, online, knockout: colors.bg };
  return (
    <>
      {glyph === 'cloud' ? <CloudGlyph {...look} /> : <DeviceGlyph {...look} away={away} />}
      <Text numberOfLines={1} style={[styles.label, { color }]}>
        {label}
      </Text>
      {online && <ScreenReaderText>{copy.online}</ScreenReaderText>}
      {!!sub && (
        <Text numberOfLines={1} style={[styles.sub, { color: colors.textDim }]}>
          {sub}
        </Text>
      )}
      {busy && <Spinner />}
      {chosen && !busy && <Ionicons name="checkmark" size={19} color={colors.selectedSub} />}
    </>
  );
}

/**
 * The label gives way first when space is short, as `sub` doesn't shrink but is capped at half the
 * width. `minWidth: 0` lets long labels be cut off on the web instead of pushing the row wider.
 */
const styles = StyleSheet.create({
  row: { minHeight: PICKER_ROW_HEIGHT, flexDirection: 'row', alignItems: 'center' },
  content: {
    flex: 1,
    minWidth: 0,
    minHeight: PICKER_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 2,
    paddingRight: 12,
    outlineOffset: -2,
  },
  plain: { paddingLeft: 14 },
  indented: { paddingLeft: TICK_WIDTH + 2 },
  tick: { outlineOffset: -2 },
  tickMark: {
    width: TICK_WIDTH,
    minHeight: PICKER_ROW_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disabled: { opacity: 0.45 },
  label: { flexGrow: 1, flexShrink: 1, minWidth: 0, fontSize: 16, lineHeight: 22 },
  sub: { flexShrink: 0, maxWidth: '50%', fontSize: 13, lineHeight: 18 },
});
