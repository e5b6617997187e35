/*
 * Sets a first password or changes the present one, and offers a way out to users who have
 * forgotten it. Saving checks the fields on the device, sends the request and reports the updated
 * record through `onDone`. Recovery goes through a sign-out to the forgotten-password page, or to
 * the page for adding an e-mail address if the account has none. Both run inside `attempt`, so
 * they share the busy state and the error line.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { routeAfterSignOut, takeRouteAfterSignOut } from '@/navigation/signedOutRoute';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { SettingsNote } from '@/ui/pages/SettingsGroup';
import { askToSignOut } from '../askToSignOut';
import { deviceNotifications } from '../deviceNotifications';
import { accountLayout } from '../form/accountLayout';
import { MIN_PASSWORD } from '../signInRules';
import { useSavingAttempt } from '../useSavingAttempt';
import { PasswordField, ShowPasswords } from './PasswordField';
import { securityErrorText } from './securityErrors';
import type { SecurityFormProps } from './securityForms';
import { TextButton } from './TextButton';

export function PasswordForm({ ownerId, record, onDone }: SecurityFormProps) {
  const { t } = useTranslation();
  const { busy, error, setError, attempt, clearingError } = useSavingAttempt(ownerId, (failure) =>
    securityErrorText(failure, t),
  );
  const [oldPassword, setOldPassword] = useState('');
  const [newPassword, setNewPassword] = useState('');
  const [repeatedPassword, setRepeatedPassword] = useState('');
  const [shown, setShown] = useState(false);
  const hasPassword = Boolean(record.has_password);
  // The old password is required only if the account has one. A new password made of spaces alone
  // doesn't count as filled in, but otherwise its spaces are kept and sent.
  const isComplete =
    newPassword.trim() !== '' && repeatedPassword !== '' && (!hasPassword || oldPassword !== '');

  const save = () => {
    // Needed for the keyboard's submit key, which the disabled button doesn't stop.
    if (!isComplete) return;
    // The length is checked before the repetition, so a password that is both too short and
    // repeated wrongly is reported as too short.
    if (newPassword.length < MIN_PASSWORD) return setError(t('security.errors.password_short'));
    if (newPassword !== repeatedPassword) return setError(t('security.errors.password_mismatch'));
    void attempt(async () => {
      const pushToken = deviceNotifications().pushToken();
      await api
        .setPassword(newPassword, hasPassword ? oldPassword : null, { ownerId, pushToken })
        .catch((failure) => {
          // Only an error status means that the password wasn't changed; the response to a success may be
          // unreadable.
          if (failure instanceof ApiError) throw failure;
        });
      // The reply isn't used, so the new state is written into the record here. With
      // `has_password` true, the form asks for the old password the next time.
      await onDone({ ...record, has_password: true }, t('security.passwordSaved'));
    });
  };

  // Someone who can't enter the old password can't save here, so the reset has to happen signed
  // out, by e-mail.
  const recover = () =>
    attempt(async () => {
      // The account may have changed since the page was drawn; the wrong one must not be signed
      // out.
      if (session.getUserId() !== ownerId) return;
      if (record.email) {
        // The route is set before the question is asked, because the sign-out takes place during
        // that call and the route must be known by then. The address goes along as a parameter, so
        // the page can use it.
        routeAfterSignOut({ pathname: '/forgot-password', params: { email: record.email } });
        const hasSignedOut = await askToSignOut();
        // Otherwise a later sign-out would open the page.
        if (!hasSignedOut) takeRouteAfterSignOut();
      } else {
        // Without an address there is nothing to recover by, so the user stays signed in and is
        // led to add one.
        pushPage({ pathname: '/account-security-edit', params: { kind: 'email' } });
      }
    });

  // Shared by all the password fields, so a single button shows or hides them together.
  const field = { shown, disabled: busy };
  return (
    <View>
      {hasPassword && (
        <PasswordField
          {...field}
          label={t('security.passwordOld')}
          autoComplete="current-password"
          value={oldPassword}
          onChangeText={clearingError(setOldPassword)}
        />
      )}
      <PasswordField
        {...field}
        label={t('security.passwordNew')}
        autoComplete="new-password"
        value={newPassword}
        onChangeText={clearingError(setNewPassword)}
      />
      <PasswordField
        {...field}
        label={t('security.passwordConfirm')}
        autoComplete="new-password"
        value={repeatedPassword}
        onChangeText={clearingError(setRepeatedPassword)}
        onSubmitEditing={save}
      />
      <SettingsNote style={styles.hint}>{t('security.passwordHint')}</SettingsNote>
      <ShowPasswords shown={shown} onChange={setShown} />
      <ErrorLine text={error} style={accountLayout.error} />
      <AccountButton label={t('security.save')} loading={busy} disabled={!isComplete} onPress={save} />
      {hasPassword && (
        <View style={styles.recovery}>
          <TextButton
            label={record.email ? t('security.passwordRecover') : t('security.bindEmail')}
            disabled={busy}
            onPress={recover}
          />
          <SettingsNote style={styles.recoveryHint}>
            {record.email ? t('security.passwordRecoveryHint') : t('security.passwordRecoveryNoEmail')}
          </SettingsNote>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  hint: { marginTop: 0, marginBottom: 4 },
  recovery: { marginTop: 12 },
  recoveryHint: { marginTop: 0, textAlign: 'center' },
});
