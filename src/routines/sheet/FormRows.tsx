import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text, TextInput, type TextInputProps } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';

type RowProps = {
  label: string;
  hint?: string;
  /** Omits the line above the row. */
  first?: boolean;
  /** With large fonts, the field may move below the label. */
  allowsWrap?: boolean;
  error?: string | false | null;
};

type FormRowProps = RowProps & {
  /** Taps beside the controls of the row. Screen readers use its `ChoiceButton`. */
  onPress?: () => void;
  children: ReactNode;
};

export function FormRow({ error, onPress, ...row }: FormRowProps) {
  const content = <RowContent {...row} />;
  return (
    <>
      {onPress ? (
        <Touchable accessible={false} accessibilityRole="none" tabIndex={-1} onPress={onPress}>
          {content}
        </Touchable>
      ) : (
        content
      )}
      <ErrorLine text={error || null} style={styles.error} />
    </>
  );
}

function RowContent({
  label,
  hint,
  first = false,
  allowsWrap = false,
  children,
}: RowProps & { children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View
      style={[
        styles.row,
        allowsWrap && styles.wraps,
        !first && [styles.separator, { borderTopColor: colors.border }],
      ]}
    >
      <View style={hint ? styles.explained : styles.texts}>
        <Text numberOfLines={2} style={[styles.label, { color: colors.text }]}>
          {label}
        </Text>
        {!!hint && <Text style={[styles.hint, { color: colors.textDim }]}>{hint}</Text>}
      </View>
      {children}
    </View>
  );
}

type FormChoiceProps = RowProps & {
  value: string;
  onPress: () => void;
  icon?: 'chevron-down' | 'chevron-forward';
};

export function FormChoice({ value, onPress, icon = 'chevron-down', ...row }: FormChoiceProps) {
  return (
    <Touchable onPress={onPress} style={styles.press}>
      <FormRow {...row}>
        <FormValue text={value} />
        <Chevron name={icon} />
      </FormRow>
    </Touchable>
  );
}

/** A choice beside another field in the same row. */
export function ChoiceButton({
  value,
  label,
  onPress,
}: {
  value: string;
  label: string;
  onPress: () => void;
}) {
  return (
    <Touchable
      accessibilityLabel={`${label}: ${value}`}
      hitSlop={8}
      onPress={onPress}
      style={[styles.press, styles.beside]}
    >
      <FormValue text={value} />
      <Chevron name="chevron-down" />
    </Touchable>
  );
}

const MAX_LINES = 4;

export function FormValue({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <Text numberOfLines={MAX_LINES} style={[styles.value, { color: colors.textDim }]}>
      {text}
    </Text>
  );
}

function Chevron({ name }: { name: 'chevron-down' | 'chevron-forward' }) {
  const { colors } = useTheme();
  return <Ionicons name={name} size={16} color={colors.textDim} />;
}

/** The field is at least as wide as its placeholder. In points, for the field's font size. */
const LETTER_WIDTH = 9.2;
const DEFAULT_LETTERS = 4;

export function FormInput({ label, ...input }: Omit<TextInputProps, 'style'> & { label: string }) {
  const { colors } = useTheme();
  const minWidth = LETTER_WIDTH * (input.placeholder?.length ?? DEFAULT_LETTERS) * useFontFactor();
  return (
    <TextInput
      accessibilityLabel={label}
      placeholderTextColor={colors.textFaint}
      returnKeyType="done"
      {...input}
      style={[styles.input, { minWidth, color: colors.text }]}
    />
  );
}

const styles = StyleSheet.create({
  press: { outlineOffset: -2 },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    marginHorizontal: 16,
    paddingVertical: 8,
  },
  error: { marginHorizontal: 16, textAlign: 'right' },
  wraps: { flexWrap: 'wrap', alignContent: 'center' },
  separator: { borderTopWidth: StyleSheet.hairlineWidth },
  texts: { flexShrink: 0, maxWidth: '60%' },
  explained: { flex: 1, minWidth: 0 },
  label: { fontSize: 16, lineHeight: 22 },
  hint: { fontSize: 14, lineHeight: 20 },
  value: { flexShrink: 1, marginLeft: 'auto', fontSize: 16, lineHeight: 22, textAlign: 'right' },
  beside: { flexShrink: 1, marginLeft: 'auto', flexDirection: 'row', alignItems: 'center', gap: 8 },
  input: {
    flex: 1,
    minHeight: 36,
    padding: 0,
    fontSize: 16,
    textAlign: 'right',
    textAlignVertical: 'center',
    includeFontPadding: false,
  },
});
