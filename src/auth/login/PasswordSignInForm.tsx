/*
 * Signs in with an account name and a password, both held by the parent. Submitting checks that
 * the fields are filled in and then runs `trySignIn` through the shared `attempt`, which supplies
 * the busy state and shows the error. If the credentials are refused, the password field gets the
 * focus and a link offers to sign in with a code instead.
 */
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Touchable } from '@/ui/controls/Touchable';
import type { Attempt } from '@/ui/controls/useAttempt';
import { LineInput } from '@/ui/forms/LineInput';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useAuth } from '../AuthProvider';
import { authErrorCode, friendlyAuthError } from '../authErrors';
import { loginStyles } from './loginStyles';
import { PasswordLine } from './PasswordLine';
import { accountsToSend } from './typedAccount';

type Props = {
  account: string;
  onChangeAccount: (account: string) => void;
  password: string;
  onChangePassword: (password: string) => void;
  /** The calling code for phone numbers typed without one, such as "86". */
  dial: string;
  attempt: Attempt;
  onUseCode: () => void;
};

export function PasswordSignInForm(props: Props) {
  const { account, onChangeAccount, password, onChangePassword, dial, attempt, onUseCode } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = loginStyles(colors);
  const { signIn } = useAuth();
  const passwordField = useRef<TextInputHandle>(null);
  // Remembers that the last failure was a refused password, because the error text alone doesn't
  // tell; a network failure doesn't bring up the code link.
  const [wasRefused, setWasRefused] = useState(false);
  const { busy, error, setError } = attempt;

  const isWrongPassword = (failure: unknown) => authErrorCode(failure) === 'invalid_credentials';
  // One typed account can stand for two candidates, as a phone number may lack its calling code.
  // They are tried in order, the likelier one first.
  const trySignIn = async () => {
    const [likely, alternative] = accountsToSend(account, dial);
    try {
      await signIn(likely, password);
    } catch (failure) {
      // The second candidate is tried only after `invalid_credentials`. Other failures are passed
      // on at once, since they say nothing about the account. If the second try fails too, its
      // error is the one reported.
      if (!alternative || !isWrongPassword(failure)) throw failure;
      await signIn(alternative, password);
    }
  };

  const submit = () => {
    // An account of spaces alone counts as empty, whereas the password is checked untrimmed,
    // because spaces can be part of it.
    if (!account.trim()) return setError((t) => t('auth.enterAccount'));
    if (!password) return setError((t) => t('auth.enterPassword'));
    // Withdraws the code link before the new try, so that it reflects only the latest result.
    setWasRefused(false);
    void attempt.attempt(trySignIn, (failure, t) => {
      setWasRefused(isWrongPassword(failure));
      if (isWrongPassword(failure)) passwordField.current?.focus();
      return friendlyAuthError(failure, t('auth.loginFailed'));
    });
  };

  return (
    <View>
      <LineInput
        value={account}
        onChangeText={onChangeAccount}
        editable={!busy}
        placeholder={t('auth.account')}
        accessibilityLabel={t('auth.account')}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="username"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordField.current?.focus()}
        style={look.field}
      />
      <PasswordLine
        ref={passwordField}
        value={password}
        onChangeText={onChangePassword}
        editable={!busy}
        placeholder={t('auth.password')}
        accessibilityLabel={t('auth.password')}
        autoComplete="current-password"
        submitBehavior="submit"
        onSubmitEditing={submit}
        style={look.field}
      />
      <ErrorLine text={error} reservesHeight />
      <AccountButton label={t('auth.login')} loading={busy} onPress={submit} />
      {/* Always takes up space, so that the form doesn't move when the link appears. */}
      <View style={look.link}>
        {wasRefused && !!error && (
          <Touchable disabled={busy} onPress={onUseCode} style={look.link}>
            <Text style={[look.linkText, { color: colors.accent }]}>{t('auth.useCodeLogin')}</Text>
          </Touchable>
        )}
      </View>
    </View>
  );
}
