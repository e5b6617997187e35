/*
 * Draws the buttons of a dialog in a row of equal widths or in a column, in the order given. The
 * caller picks the layout and a tone for each button, and the tone is looked up in a colour table
 * made per palette. Presses pass through a double-tap guard before they reach `onPress`.
 */
import type { Ref } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressArea } from '@/ui/controls/PressArea';
import { Spinner } from '@/ui/controls/Spinner';
import { useIgnoreDoubleTap } from '@/ui/controls/useIgnoreDoubleTap';
import { Text } from '@/ui/text/Text';
import type { ThemeColors } from '@/ui/theme/palettes';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';

export type DialogButton = {
  label: string;
  onPress: () => void;
  /**
   * Key into `toneColors`, which sets both the background and the colour of the label or spinner.
   */
  tone: 'plain' | 'primary' | 'destructive';
  disabled?: boolean;
  busy?: boolean;
  ref?: Ref<View>;
};

type DialogButtonsProps = {
  buttons: readonly DialogButton[];
  stacked: boolean;
  style?: StyleProp<ViewStyle>;
};

/**
 * `style` comes last, so a caller can override the gap or the direction.
 */
export const DialogButtons = ({ buttons, stacked, style }: DialogButtonsProps) => (
  <View style={[styles.buttons, !stacked && styles.sideBySide, style]}>
    {buttons.map((button, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a button keeps its place, and the focus, while its label changes
      <Button key={index} button={button} hasEqualWidth={!stacked} />
    ))}
  </View>
);

/**
 * A busy button is blocked like a disabled one but isn't dimmed, so that its spinner stays clear.
 * Screen readers still hear the label that the spinner replaces.
 */
function Button({ button, hasEqualWidth }: { button: DialogButton; hasEqualWidth: boolean }) {
  const { label, onPress, tone, disabled = false, busy = false, ref } = button;
  // Each button has a guard of its own. As the key is the index, the guard lives on when the label
  // changes.
  const ignoreDoubleTap = useIgnoreDoubleTap({ once: true });
  const { colors } = useTheme();
  const { background, text } = toneColors(colors)[tone];
  return (
    <PressArea
      ref={ref}
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ disabled: disabled || busy, busy }}
      disabled={disabled || busy}
      onPress={(event) => ignoreDoubleTap(event, onPress)}
      style={({ pressed }) => [
        styles.button,
        hasEqualWidth && styles.equalWidth,
        { backgroundColor: background },
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {busy ? (
        <Spinner color={text} />
      ) : (
        <Text numberOfLines={2} style={[styles.label, { color: text }]}>
          {label}
        </Text>
      )}
    </PressArea>
  );
}

/**
 * The `Record` type demands colours for each tone: a new tone without an entry here doesn't
 * compile.
 */
const toneColors = perPalette(
  (colors: ThemeColors): Record<DialogButton['tone'], { background: string; text: string }> => ({
    plain: { background: colors.surfaceHi, text: colors.text },
    primary: { background: colors.ink, text: colors.onInk },
    destructive: { background: colors.dangerSoft, text: colors.onDangerSoft },
  }),
);

/**
 * `equalWidth` is left out in a column, where `flex: 1` would act on the height instead.
 * `minHeight` keeps a button from collapsing to the height of its spinner.
 */
const styles = StyleSheet.create({
  buttons: { gap: 10 },
  sideBySide: { flexDirection: 'row' },
  button: {
    minHeight: 48,
    borderRadius: radius.md,
    paddingHorizontal: 16,
    paddingVertical: 4,
    alignItems: 'center',
    justifyContent: 'center',
  },
  equalWidth: { flex: 1 },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.45 },
  label: { fontSize: 16, fontWeight: '600', textAlign: 'center' },
});
