/*
 * Lets the user set the account ID: the text is checked on the device, sent to the server and the
 * merged record handed to `onDone`. The button and the keyboard's submit key both run `save`, and
 * the request runs inside `attempt`, whose hook supplies the busy state and the error shown here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { AccountField } from '@/auth/form/AccountField';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { SettingsNote } from '@/ui/pages/SettingsGroup';
import { accountLayout } from '../form/accountLayout';
import { useSavingAttempt } from '../useSavingAttempt';
import { securityErrorText } from './securityErrors';
import type { SecurityFormProps } from './securityForms';

/**
 * A letter and then 5 to 31 letters, digits, underscores or hyphens, so 6 to 32 characters:
 * `ab_12` fails with five, `ab_123` passes. The upper bound equals the field's `maxLength`.
 */
const ACCOUNT_ID = /^[A-Za-z][A-Za-z0-9_-]{5,31}$/;

export function AccountIdForm({ ownerId, record, onDone }: SecurityFormProps) {
  const { t } = useTranslation();
  const { busy, error, setError, attempt, clearingError } = useSavingAttempt(ownerId, (failure) =>
    securityErrorText(failure, t),
  );
  const [typed, setTyped] = useState(record.account_id ?? '');
  // Spaces around the ID are dropped for the check and the request, while the field keeps the text
  // as typed.
  const wanted = typed.trim();

  const save = () => {
    if (!ACCOUNT_ID.test(wanted)) return setError(t('security.errors.username_invalid'));
    void attempt(async () => {
      const changed = await api.setUsername(wanted, { ownerId });
      // The reply is spread last so that its fields replace the old ones; `onDone` takes a whole
      // record.
      await onDone({ ...record, ...changed }, t('security.usernameSaved'));
    });
  };

  return (
    <View>
      <AccountField
        label={t('security.usernameLabel')}
        placeholder={t('security.usernamePlaceholder')}
        autoComplete="username"
        maxLength={32}
        value={typed}
        onChangeText={clearingError(setTyped)}
        disabled={busy}
        onSubmitEditing={save}
      />
      <SettingsNote style={styles.hint}>{t('security.usernameHint')}</SettingsNote>
      <ErrorLine text={error} style={accountLayout.error} />
      <AccountButton label={t('security.save')} loading={busy} disabled={!wanted} onPress={save} />
    </View>
  );
}

const styles = StyleSheet.create({ hint: { marginTop: 0, marginBottom: 20 } });
