/*
 * Lets a signed-out user set a new password with a code sent by email. The outer component waits
 * for the session, sends a signed-in user home and otherwise opens the page with an address taken
 * from the route. The page has two steps, told apart by `codeSent`: first the address is entered
 * and a code requested, then the code and the new password are entered and submitted with `reset`.
 * When a user appears in the auth state, the outer component renders again and leaves the page.
 */
import { router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Touchable } from '@/ui/controls/Touchable';
import { EMAIL_INPUT } from '@/ui/forms/emailInput';
import { LineInput } from '@/ui/forms/LineInput';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useAuth } from '../AuthProvider';
import { isValidEmail, MIN_PASSWORD } from '../signInRules';
import { loginStyles } from './loginStyles';
import { PasswordLine } from './PasswordLine';
import { usePasswordReset } from './usePasswordReset';

export function ForgotPassword() {
  const { user, initializing } = useAuth();
  const { email } = useLocalSearchParams();
  // Until the session is known, a missing user doesn't mean signed out. Drawing the page now could
  // show it briefly to someone who is signed in.
  if (initializing) return null;
  if (user) return <GoHome />;
  // A parameter repeated in the address arrives as an array, hence the type check. An incomplete
  // address is replaced by an empty string, so after a reload only a valid one fills the field
  // again.
  return <ResetPage email={typeof email === 'string' && isValidEmail(email) ? email : ''} />;
}

/** Removes the sign-in pages from the history, so that the back button doesn't lead there. */
function GoHome() {
  // Runs on focus, so a copy of this page that lies under another one doesn't navigate.
  // `useCallback` keeps the function the same between renders; a new one each time would run the
  // effect again.
  useFocusEffect(
    useCallback(() => {
      // First returns to the bottom page of the stack, then replaces that one too. `dismissAll`
      // needs something to dismiss, which isn't the case when this page was opened directly.
      if (router.canDismiss()) router.dismissAll();
      router.replace('/');
    }, []),
  );
  return null;
}

function ResetPage({ email }: { email: string }) {
  const { t } = useTranslation();
  const { colors, font, ui } = useTheme();
  const look = loginStyles(colors);
  const form = usePasswordReset(email);
  // `codeSent` switches the page to its second step: the address becomes read-only, the code and
  // password fields appear, and the main button calls `reset` instead of `sendCode`. To edit the
  // address again, the user has to go through `changeEmail`.
  const { busy, sending, codeSent, secondsToResend } = form;
  // With 42 seconds left the label includes that number, and at 0 it offers to resend. While a
  // request is running, the link shows the sending text instead of this label.
  const resendLabel =
    secondsToResend > 0 ? t('auth.resendCountdown', { seconds: secondsToResend }) : t('auth.resendCode');

  return (
    <SafeAreaView style={ui.screen}>
      <ScrollView
        contentContainerStyle={styles.page}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
      >
        <View style={styles.column}>
          <Text accessibilityRole="header" style={[font.display, styles.title]}>
            {t('auth.resetTitle')}
          </Text>
          <Text style={[font.label, styles.subtitle]}>{t('auth.resetSubtitle')}</Text>
          <LineInput
            value={form.email}
            onChangeText={(typed) => {
              // Both updates are needed: the form's state drives the field, while the route
              // parameter only outlives a reload.
              form.setEmail(typed);
              // Keeps the typed address if the browser reloads the page.
              router.setParams({ email: typed });
            }}
            editable={!busy && !sending && !codeSent}
            placeholder={t('auth.email')}
            accessibilityLabel={t('auth.email')}
            {...EMAIL_INPUT}
            returnKeyType="send"
            onSubmitEditing={form.sendCode}
            style={look.field}
          />
          {codeSent && (
            <>
              <LineInput
                value={form.code}
                onChangeText={form.setCode}
                editable={!busy}
                placeholder={t('auth.emailCode')}
                accessibilityLabel={t('auth.emailCode')}
                keyboardType="number-pad"
                autoComplete="one-time-code"
                style={look.field}
              />
              <PasswordLine
                longHint
                value={form.password}
                onChangeText={form.setPassword}
                editable={!busy}
                placeholder={t('auth.setNewPasswordPlaceholder', { min: MIN_PASSWORD })}
                accessibilityLabel={t('auth.setNewPasswordPlaceholder', { min: MIN_PASSWORD })}
                autoComplete="new-password"
                onSubmitEditing={form.reset}
                style={look.field}
              />
            </>
          )}
          {!!form.sentNotice && (
            <Text accessibilityLiveRegion="polite" style={[styles.notice, { color: colors.textDim }]}>
              {form.sentNotice}
            </Text>
          )}
          <ErrorLine text={form.error} />
          {codeSent ? (
            <AccountButton label={t('auth.resetAndLogin')} loading={busy} onPress={form.reset} />
          ) : (
            <AccountButton label={t('auth.sendCode')} loading={sending} onPress={form.sendCode} />
          )}
          {codeSent && (
            <>
              <Touchable
                disabled={busy || sending || secondsToResend > 0}
                onPress={form.sendCode}
                style={look.link}
              >
                <Text style={[look.linkText, secondsToResend > 0 && { color: colors.textDim }]}>
                  {sending ? t('auth.sending') : resendLabel}
                </Text>
              </Touchable>
              <Touchable disabled={busy || sending} onPress={form.changeEmail} style={look.link}>
                <Text style={look.linkText}>{t('auth.changeEmail')}</Text>
              </Touchable>
            </>
          )}
          <Touchable disabled={busy} onPress={() => router.dismissTo('/login')} style={look.link}>
            <Text style={ui.link}>{t('auth.backToLogin')}</Text>
          </Touchable>
        </View>
      </ScrollView>
    </SafeAreaView>
  );
}

/**
 * `flexGrow` makes the content at least as tall as the scroll view, so a short form is centred
 * while a tall one can still scroll.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, justifyContent: 'center', padding: space.xl },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center' },
  title: { textAlign: 'center' },
  subtitle: { marginTop: 8, marginBottom: 24, fontSize: 16, lineHeight: 23, textAlign: 'center' },
  notice: { marginBottom: 12, fontSize: 14 },
});
