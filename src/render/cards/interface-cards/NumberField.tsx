/*
 * Lets the user type a number for a card's input. During editing it shows the typed text as it is
 * and passes on the numbers that can be read from it, without applying the bounds. When the field
 * loses focus, the number is clamped and the text gives way to the value from the props. The
 * parent owns the value, this component only the unfinished text.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { keepTouch } from '@/ui/controls/keepTouch';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { Text, TextInput } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from '../cardStyles';
import { clampedInput, readTypedNumber } from './cardValues';
import type { Scalar, UICardInput } from './uiCards';

type NumberFieldProps = {
  input: UICardInput;
  value: Scalar | undefined;
  onChange: (value: number) => void;
};

/**
 * An input without a min counts as one that may be negative, which decides the keyboard.
 */
export function NumberField({ input, value, onChange }: NumberFieldProps) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  // Null when nothing is being typed. An emptied field is '' instead, which `??` keeps, so that
  // the old value doesn't jump back in before a new one is typed.
  const [typedText, setTypedText] = useState<string | null>(null);
  const shown = typedText ?? (typeof value === 'number' && Number.isFinite(value) ? String(value) : '');

  const finish = () => {
    // With a max of 10, a typed 25 was reported as 25 and is now reported as 10. Text that is no
    // number reports nothing, and the field returns to the parent's value.
    const number = readTypedNumber(shown);
    if (number !== null) onChange(clampedInput(input, number));
    setTypedText(null);
  };
  const { ring, listeners } = useFocusRing({ onBlur: finish });
  return (
    <View
      {...keepTouch}
      style={[styles.field, { backgroundColor: colors.bg, borderColor: colors.borderHi }, ring]}
    >
      {input.prefix && <Text style={look.line}>{input.prefix}</Text>}
      <TextInput
        value={shown}
        accessibilityLabel={input.label ?? undefined}
        // The decimal pad has no minus key.
        keyboardType={(input.min ?? -1) < 0 ? 'numeric' : 'decimal-pad'}
        selectTextOnFocus
        onChangeText={(text) => {
          setTypedText(text);
          const number = readTypedNumber(text);
          // Not clamped yet, since a number below the min may be the start of a valid one, like
          // the 1 of 15 with a min of 10.
          if (number !== null) onChange(number);
        }}
        {...listeners}
        style={[look.value, styles.input]}
      />
      {input.suffix && <Text style={look.line}>{input.suffix}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    flexShrink: 1,
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: 10,
    borderRadius: radius.sm,
    borderWidth: 1,
  },
  input: {
    width: 84,
    flexShrink: 1,
    alignSelf: 'stretch',
    padding: 0,
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
    includeFontPadding: false,
  },
});
