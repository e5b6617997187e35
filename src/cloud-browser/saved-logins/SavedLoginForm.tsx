/*
 * Lets a user change the username or password of one saved website login, or delete it.
 * loginChanges compares the inputs with the saved login, both when Save is pressed and on each
 * render for UnsavedChangesSheet, so the two agree on what counts as a change. Updates and the
 * deletion go through saveAndLeave with the key of the logins query. The saved password is not
 * shown; its field starts empty, and leaving it empty keeps the password.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import type { SavedBrowserLogin } from '@/api/endpoints/devices/cloudBrowser';
import { ignoreGone } from '@/api/request/lostAnswers';
import { AccountField } from '@/auth/form/AccountField';
import { accountLayout } from '@/auth/form/accountLayout';
import { ShowPasswords } from '@/auth/security/PasswordField';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { NO_AUTOFILL } from '@/ui/forms/noAutofill';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SiteIcon } from '../SiteIcon';
import { DeleteSavedButton } from './DeleteSavedButton';
import { loginChanges } from './savedRecords';
import { UnsavedChangesSheet } from './UnsavedChangesSheet';
import { savedLoginsQuery, useSaveAndLeave } from './useSavedItems';

type SavedLoginFormProps = { ownerId: string; login: SavedBrowserLogin; leave: () => void };

export function SavedLoginForm({ ownerId, login, leave }: SavedLoginFormProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Read from the login on the first render only, so a later refetch doesn't overwrite what the
  // user is typing.
  const [username, setUsername] = useState(login.username ?? '');
  // Empty means "keep the saved password", which is also what the placeholder says.
  const [password, setPassword] = useState('');
  const [shown, setShown] = useState(false);
  // Empties only the password. The username keeps its text, which stops counting as a change once
  // `login` carries the same name.
  const clear = () => setPassword('');
  const { busy, error, saveAndLeave } = useSaveAndLeave({ ownerId, clear, leave });
  const { queryKey } = savedLoginsQuery(ownerId);
  const save = () => {
    // Null if the trimmed username is empty or the same as before and no password was typed.
    // Clearing the username therefore doesn't remove it from the login.
    const changes = loginChanges(login, username, password);
    if (!changes) return leave();
    // Sends just the changed properties: with a new password alone, the username is not part of
    // the request.
    saveAndLeave(() => api.updateBrowserLogin(login.id, changes, { ownerId }), queryKey);
  };
  return (
    <View>
      <View style={styles.site}>
        <SiteIcon host={login.host} />
        <Text style={[styles.origin, { color: colors.textDim }]}>{login.origin}</Text>
      </View>
      <AccountField
        {...NO_AUTOFILL}
        label={t('logins.username')}
        value={username}
        onChangeText={setUsername}
        disabled={busy}
        maxLength={256}
      />
      <AccountField
        {...NO_AUTOFILL}
        label={t('logins.password')}
        placeholder={t('logins.passwordUnchanged')}
        value={password}
        onChangeText={setPassword}
        onSubmitEditing={save}
        disabled={busy}
        secureTextEntry={!shown}
        maxLength={1024}
      />
      <ShowPasswords shown={shown} onChange={setShown} />
      <ErrorLine text={error} style={accountLayout.error} />
      <AccountButton label={t('common.save')} loading={busy} onPress={save} />
      <UnsavedChangesSheet hasChanges={!busy && loginChanges(login, username, password) !== null} />
      <DeleteSavedButton
        question={t('logins.deleteConfirm')}
        itemName={login.host ?? ''}
        disabled={busy}
        onDelete={() =>
          saveAndLeave(() => api.deleteBrowserLogin(login.id, { ownerId }).catch(ignoreGone), queryKey)
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  site: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    marginTop: 4,
    marginBottom: 20,
  },
  origin: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
});
