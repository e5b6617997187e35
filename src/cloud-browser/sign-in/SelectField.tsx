/*
 * Shows a choice field of a web page's form as a button that unfolds its options beneath it. The
 * chosen value belongs to the parent: it comes in as `value`, and a press on a row passes the new
 * one to `onChange` and folds the list. Only whether the list is open is kept here.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { BrowserLoginField } from '@/api/records/browserRequest';
import { useTranslation } from '@/i18n/translation';
import { useBackCloses } from '@/platform/screen/layers';
import { Touchable } from '@/ui/controls/Touchable';
import { ChoiceRow } from '@/ui/forms/FormSelect';
import { formStyles } from '@/ui/forms/formStyles';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type SelectFieldProps = {
  field: BrowserLoginField;
  label: string;
  value: string;
  onChange: (value: string) => void;
  disabled: boolean;
};

export function SelectField({ field: { options }, label, value, onChange, disabled }: SelectFieldProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const form = formStyles(colors);
  const [isOpen, setOpen] = useState(false);
  const chosen = options?.find((option) => option.value === value);
  // An option without a label shows its value, and a value that matches no option is shown as it
  // is. The prompt to choose appears only if both are empty.
  const text = chosen?.label || value || t('browserInput.choose');
  // `isOpen` isn't reset when the field becomes disabled, so a list that was open is hidden and
  // shows again once the field is enabled.
  const expanded = isOpen && !disabled;
  // Tied to `expanded` rather than `isOpen`, so that a hidden list doesn't take part in back
  // handling.
  useBackCloses(expanded, () => setOpen(false));
  return (
    <View>
      <Touchable
        accessibilityLabel={`${label}: ${text}`}
        accessibilityState={{ expanded, disabled }}
        disabled={disabled}
        onPress={() => setOpen(!isOpen)}
        style={[form.box, styles.button]}
      >
        <Text style={[form.value, styles.value, !value && { color: colors.textFaint }]}>{text}</Text>
        <Ionicons name={expanded ? 'chevron-up' : 'chevron-down'} size={18} color={colors.textDim} />
      </Touchable>
      {expanded && (
        <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.options}>
          {options?.map((option) => (
            <ChoiceRow
              key={option.value}
              label={option.label || option.value}
              selected={option === chosen}
              onPress={() => {
                onChange(option.value);
                setOpen(false);
              }}
            />
          ))}
        </ScrollView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  value: { flex: 1, minWidth: 0 },
  options: { maxHeight: 220, marginTop: 6 },
});
