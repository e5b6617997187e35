/*
 * Provides the rows that the question forms are built from. One is a pressable option that acts as
 * a radio button or a check box, the other a plain container with the same look for content that
 * handles touches itself. Both draw on one set of styles for each palette, which other rows can
 * use too, so that all rows line up.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { plainWords } from '@/render/plain-text/plainWords';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { AskMark } from './AskMark';

type AskOptionProps = {
  option: string;
  checked: boolean;
  multiple: boolean;
  disabled: boolean;
  onPress: () => void;
  leading?: ReactNode;
  trailing?: ReactNode;
};

export function AskOption({
  option,
  checked,
  multiple,
  disabled,
  onPress,
  leading,
  trailing,
}: AskOptionProps) {
  const look = askRowStyles(useTheme().colors);
  // Markdown is removed for display and for screen readers only. `onPress` passes no text, so the
  // caller keeps the original option and can send it unchanged.
  const label = plainWords(option);
  return (
    <Touchable
      accessibilityRole={multiple ? 'checkbox' : 'radio'}
      accessibilityState={{ checked, disabled }}
      accessibilityLabel={label}
      disabled={disabled}
      onPress={onPress}
      style={[look.row, checked && look.chosen]}
    >
      {leading ?? <AskMark on={checked} multiple={multiple} />}
      <Text style={look.label}>{label}</Text>
      {trailing}
    </Touchable>
  );
}

type AskRowProps = { checked: boolean; ring: StyleProp<ViewStyle>; children: ReactNode };

/**
 * `ring` comes last in the style list, so a focus ring overrides the border of a chosen row where
 * both set the same property.
 */
export const AskRow = ({ checked, ring, children }: AskRowProps) => {
  const look = askRowStyles(useTheme().colors);
  return <View style={[look.row, checked && look.chosen, ring]}>{children}</View>;
};

export const askRowStyles = perPalette((colors) =>
  StyleSheet.create({
    row: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      gap: space.md,
      paddingHorizontal: space.md,
      paddingVertical: 10,
      borderRadius: radius.md,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.bg,
      overflow: 'hidden',
    },
    chosen: { borderColor: colors.text, backgroundColor: colors.surfaceAlt },
    label: { flex: 1, fontSize: 16, lineHeight: 22, color: colors.text },
    quiet: { flex: 1, fontSize: 16, lineHeight: 22, color: colors.textDim },
  }),
);
