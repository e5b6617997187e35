/*
 * Holds the small links under the sign-in forms: registering and recovering a password, and the
 * line about the terms and privacy policy. Password recovery takes the typed account along when it
 * is an email address, so it needn't be typed again.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { pushPage, type Route } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { isValidEmail } from '../signInRules';
import { loginStyles } from './loginStyles';

/**
 * Replaces the spaces inside a link's label, so that a label of two words moves to the next line
 * as a whole instead of being split.
 */
const NO_BREAK = '\u00a0';

type PasswordLinksProps = { account: string; disabled: boolean; onSignUp: () => void };

export function PasswordLinks({ account, disabled, onSignUp }: PasswordLinksProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = loginStyles(colors);
  const recover = () => {
    // Surrounding spaces are removed before the check. A phone number or an unfinished address
    // isn't passed on, and the recovery page then opens with an empty field.
    const email = account.trim();
    pushPage({ pathname: '/forgot-password', params: isValidEmail(email) ? { email } : {} });
  };
  return (
    <View style={styles.links}>
      <Touchable disabled={disabled} onPress={onSignUp} style={look.link}>
        <Text style={look.linkText}>{t('auth.noAccountRegister')}</Text>
      </Touchable>
      <Touchable disabled={disabled} onPress={recover} style={look.link}>
        <Text style={look.linkText}>{t('auth.forgotPassword')}</Text>
      </Touchable>
    </View>
  );
}

export function LegalLine() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Returns nested text rather than a button, so that the links flow and wrap within the sentence.
  const link = (label: string, route: Route) => (
    <Text
      accessibilityRole="link"
      onPress={() => pushPage(route)}
      style={{ color: colors.textDim, textDecorationLine: 'underline' }}
    >
      {label.replaceAll(' ', NO_BREAK)}
    </Text>
  );
  return (
    <Text style={[styles.legal, { color: colors.textDim }]}>
      {t('auth.agreePrefix')}
      {link(t('auth.agreeTerms'), '/legal?doc=terms')}
      {t('auth.agreeAnd')}
      {link(t('auth.agreePrivacy'), '/legal?doc=privacy')}
    </Text>
  );
}

/**
 * The legal text's line height is twice its font size, which gives its small links more room
 * between lines.
 */
const styles = StyleSheet.create({
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 16 },
  legal: { marginTop: 4, fontSize: 11, lineHeight: 22, textAlign: 'center' },
});
