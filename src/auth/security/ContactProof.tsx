/*
 * Asks for the proof that a pending contact change needs, which is either the account's password
 * or a code. The change's `method` decides which field is shown, and its `stage` sets the title
 * and the button's label. The code is kept in `contactChange`, whereas the password lives in this
 * component's state and is gone when it unmounts.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { accountLayout } from '../form/accountLayout';
import { CodeField, isCode } from './CodeField';
import { PasswordField, ShowPasswords } from './PasswordField';
import { ResendButton } from './ResendButton';
import type { ContactChange } from './securityRecords';
import { TextButton } from './TextButton';
import type { useContactChange } from './useContactChange';

type ContactProofProps = { contactChange: ReturnType<typeof useContactChange>; pending: ContactChange };

/**
 * One mounted instance can serve both stages. The code field's key contains the stage, so moving
 * from the current contact to the new one mounts a fresh field, which takes the focus again.
 */
export function ContactProof({ contactChange, pending }: ContactProofProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [password, setPassword] = useState('');
  const [shown, setShown] = useState(false);
  const { busy, code } = contactChange;
  const byPassword = pending.method === 'password';
  // A password only has to be non-empty, as the server judges it; a code must have its full
  // length.
  const ready = byPassword ? password !== '' : isCode(code);
  const verify = () => {
    // `contactChange` already holds the code, so only a password has to be handed over. The check
    // is needed because the keyboard's submit key bypasses the disabled button.
    if (ready) void contactChange.verify(byPassword ? password : '');
  };

  // If delivery failed, the text names just the destination, because saying that a code was sent
  // would be untrue. The resend button below remains available in that case.
  const explanation = () => {
    if (byPassword) return t('security.passwordVerifyHint');
    const destination = pending.destination ?? '';
    return pending.delivery_error ? destination : t('security.codeSent', { destination });
  };
  return (
    <View>
      <Text accessibilityRole="header" aria-level={2} style={[styles.title, { color: colors.text }]}>
        {pending.stage === 'current' ? t('security.verifyCurrent') : t('security.verifyNew')}
      </Text>
      <Text style={[styles.explanation, { color: colors.textDim }]}>{explanation()}</Text>
      {byPassword ? (
        <>
          <PasswordField
            label={t('security.passwordOld')}
            autoComplete="current-password"
            value={password}
            onChangeText={setPassword}
            shown={shown}
            disabled={busy}
            onSubmitEditing={verify}
          />
          <ShowPasswords shown={shown} onChange={setShown} />
        </>
      ) : (
        <CodeField
          key={`${pending.id} ${pending.stage}`}
          value={code}
          onChangeText={contactChange.setCode}
          disabled={busy}
          onSubmitEditing={verify}
        />
      )}
      <ErrorLine text={contactChange.error} style={accountLayout.error} />
      <AccountButton
        label={pending.stage === 'new' ? t('security.confirm') : t('security.next')}
        loading={busy}
        disabled={!ready}
        onPress={verify}
      />
      <View style={styles.others}>
        {!byPassword && <ResendButton contactChange={contactChange} />}
        <TextButton label={t('security.startOver')} disabled={busy} onPress={contactChange.startOver} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  title: { marginHorizontal: 16, fontSize: 20, lineHeight: 26, fontWeight: '600' },
  explanation: { marginTop: 6, marginBottom: 20, marginHorizontal: 16, fontSize: 14, lineHeight: 20 },
  others: { marginTop: 8, alignItems: 'center' },
});
