/*
 * Draws the phone step of the form: a calling code button, the number input and a note below. The
 * country and the typed text live in `useGateForm`; only the state of the menu and the delayed
 * focus are kept here. Choosing a country in the menu changes the form's country, which can in
 * turn swap the input for a plain row.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { LineInput } from '@/ui/forms/LineInput';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CountryMenu, useCountryName } from '../security/CountryMenu';
import type { useGateForm } from './useGateForm';

/** Android doesn't open the keyboard for a field that is still sliding in. */
const SLIDE_IN_MS = 500;

type GatePhoneFieldProps = {
  form: ReturnType<typeof useGateForm>;
  /**
   * Passed on to the country menu. `form` has already applied the same list to its own checks.
   */
  closedDials: readonly string[] | undefined;
};

export function GatePhoneField({ form, closedDials }: GatePhoneFieldProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const nameOf = useCountryName();
  const numberInput = useRef<TextInputHandle>(null);
  // Focuses the input once, after the page has slid in. The ref is empty if the row without an
  // input is shown, hence the `?.`. The cleanup stops the timer if the step changes earlier.
  useEffect(() => {
    const timer = setTimeout(() => numberInput.current?.focus(), SLIDE_IN_MS);
    return () => clearTimeout(timer);
  }, []);
  const [isMenuOpen, setMenuOpen] = useState(false);
  const { country, smsUnavailable, isNumberClosed } = form;
  const { busy } = form.contactChange;
  const name = nameOf(country);
  const box = [styles.box, { backgroundColor: colors.surface }];

  // Shared by both layouts below, so the user can still switch to another country when the chosen
  // one can't get text messages.
  const callingCode = (
    <Touchable
      accessibilityLabel={`${t('security.country')}: ${name} +${country.dial}`}
      accessibilityState={{ disabled: busy }}
      disabled={busy}
      onPress={() => setMenuOpen(true)}
      style={styles.code}
    >
      <Text style={[styles.text, { color: colors.text }]}>{`+${country.dial}`}</Text>
      <Ionicons name="chevron-down" size={14} color={colors.textDim} />
    </Touchable>
  );
  // An unreachable country takes precedence over a closed number, because no number can be typed
  // in that case. Without a problem, the note names the country, as the button shows only its
  // calling code.
  const note = () => {
    if (smsUnavailable) return t('phoneGate.unreachable');
    return isNumberClosed ? t('security.regionClosed') : name;
  };

  // Without text messages a number would be of no use, so the country's name stands in place of
  // the input. Choosing a country also clears the last error, which belonged to the earlier
  // attempt.
  return (
    <View style={styles.field}>
      <Text style={[styles.small, { color: colors.textDim }]}>{t('security.phoneLabel')}</Text>
      {smsUnavailable ? (
        <View style={[box, styles.row]}>
          {callingCode}
          <Text style={[styles.text, { color: colors.textDim }]}>{name}</Text>
        </View>
      ) : (
        <LineInput
          ref={numberInput}
          leading={callingCode}
          accessibilityLabel={t('security.phoneLabel')}
          placeholder={t('security.phonePlaceholder')}
          keyboardType="phone-pad"
          autoComplete="tel"
          maxLength={24}
          editable={!busy}
          value={form.typed}
          onChangeText={form.setTyped}
          style={box}
        />
      )}
      <Text style={[styles.small, { color: colors.textDim }]}>{note()}</Text>
      <CountryMenu
        visible={isMenuOpen}
        chosen={country}
        closedDials={closedDials}
        onChoose={form.contactChange.clearingError(form.setCountry)}
        onClose={() => setMenuOpen(false)}
      />
    </View>
  );
}

/**
 * `box` and `code` share a minimum height, so the button fills the box in both layouts.
 */
const styles = StyleSheet.create({
  field: { marginBottom: 16, gap: 8 },
  small: { marginHorizontal: 16, fontSize: 13, lineHeight: 18 },
  box: { minHeight: 52, paddingRight: 16, borderRadius: radius.xl },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  code: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingLeft: 16,
    paddingRight: 8,
  },
  text: { fontSize: 16 },
});
