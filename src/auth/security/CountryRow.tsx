/*
 * Shows the chosen country with its calling code as a settings row, and opens `CountryMenu` when
 * pressed. The row keeps only whether the menu is open; the country belongs to the parent, which
 * receives a new choice through `onChoose` and passes it back as `country`.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { DialRow } from '../phone/callingCodes';
import { CountryMenu, useCountryName } from './CountryMenu';

type CountryRowProps = {
  country: DialRow;
  /** Calling codes whose numbers the server doesn't accept. */
  closedDials: readonly string[] | undefined;
  /**
   * Keeps the row from opening the menu, for instance while the parent is sending a change.
   */
  disabled: boolean;
  onChoose: (country: DialRow) => void;
};

export function CountryRow({ country, closedDials, disabled, onChoose }: CountryRowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const nameOf = useCountryName();
  const [open, setOpen] = useState(false);
  // Used for both the visible text and the accessibility label. The label puts the word for
  // country in front, since a name and a number alone don't tell what the row sets.
  const text = `${nameOf(country)} +${country.dial}`;
  return (
    <SettingsGroup style={styles.group}>
      <Touchable
        accessibilityLabel={`${t('security.country')}: ${text}`}
        accessibilityState={{ disabled }}
        disabled={disabled}
        onPress={() => setOpen(true)}
        style={styles.row}
      >
        <Text style={[styles.text, { color: colors.text }]}>{text}</Text>
        <Ionicons name="chevron-down" size={18} color={colors.textDim} />
      </Touchable>
      <CountryMenu
        visible={open}
        chosen={country}
        closedDials={closedDials}
        onChoose={onChoose}
        onClose={() => setOpen(false)}
      />
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({
  group: { marginBottom: 16 },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    outlineOffset: -2,
  },
  text: { flex: 1, fontSize: 16 },
});
