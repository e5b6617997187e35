/*
 * Shows an account's verification methods as a group of radio buttons. The methods and their
 * masked contacts come from `record`, while the parent owns the choice: a press only reports the
 * method through `onChoose`, and the mark moves once the parent passes it back as `chosen`.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { AccountSecurityInfo } from './securityRecords';

type VerifyMethodsProps = {
  record: AccountSecurityInfo;
  /**
   * If this equals none of the methods, no radio button is checked.
   */
  chosen: string;
  disabled: boolean;
  onChoose: (method: string) => void;
};

export function VerifyMethods({ record, chosen, disabled, onChoose }: VerifyMethodsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // A record without the field gives an empty list, which leaves the heading above a group without
  // rows.
  const methods = record.verification_methods ?? [];
  // The password is the fallback for a method that is neither "phone" nor "email", and it has no
  // contact.
  const wordsOf = (method: string) => {
    if (method === 'phone') return { label: t('security.phoneLabel'), contact: record.phone_masked };
    if (method === 'email') return { label: t('security.emailLabel'), contact: record.email_masked };
    return { label: t('security.passwordLabel'), contact: null };
  };
  return (
    <View {...arrowKeys} style={styles.methods} accessibilityRole="radiogroup">
      <SettingsLabel first>{t('security.verifyMethod')}</SettingsLabel>
      <SettingsGroup>
        {methods.map((method, index) => {
          // A null or empty contact is left out on the screen and in the accessibility label,
          // which would otherwise read out "null" after the comma.
          const { label, contact } = wordsOf(method);
          const checked = method === chosen;
          return (
            <Touchable
              key={method}
              accessibilityRole="radio"
              accessibilityLabel={contact ? `${label}, ${contact}` : label}
              accessibilityState={{ checked, disabled }}
              disabled={disabled}
              onPress={() => onChoose(method)}
              style={[styles.row, index > 0 && [styles.line, { borderTopColor: colors.border }]]}
            >
              <Ionicons
                name={checked ? 'radio-button-on' : 'radio-button-off'}
                size={20}
                color={checked ? colors.text : colors.textDim}
              />
              <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
              {!!contact && <Text style={[styles.contact, { color: colors.textDim }]}>{contact}</Text>}
            </Touchable>
          );
        })}
      </SettingsGroup>
    </View>
  );
}

/**
 * The automatic left margin of `contact` takes up the free width, so the contact sits at the right
 * end of its line, even after wrapping.
 */
const styles = StyleSheet.create({
  methods: { marginBottom: 20 },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    // With large fonts the contact wraps to a second line and its last digits stay visible.
    flexWrap: 'wrap',
    alignContent: 'center',
    columnGap: 12,
    paddingVertical: 8,
    paddingHorizontal: 16,
    outlineOffset: -2,
  },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  label: { fontSize: 16 },
  contact: { marginLeft: 'auto', fontSize: 14 },
});
