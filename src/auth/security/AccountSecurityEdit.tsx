/*
 * Shows the page for changing one sign-in detail, picked by the route's `kind`. `SecurityForm`
 * loads the security record and mounts the matching form only once the record is there, because
 * the forms take their first state from it. A form reports its saved change through `onDone`,
 * which updates the account's details, leaves the page and shows the message.
 */
import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { ScrollView, View } from 'react-native';
import type { User } from '@/api/session/session';
import { useTranslation } from '@/i18n/translation';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useToast } from '@/ui/notices/useToast';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { useAuth } from '../AuthProvider';
import { SignedInPage } from '../SignedInPage';
import { AccountIdForm } from './AccountIdForm';
import { ContactForm } from './ContactForm';
import { PasswordForm } from './PasswordForm';
import { SECURITY_KINDS, type SecurityFormProps, type SecurityKind } from './securityForms';
import type { AccountSecurityInfo } from './securityRecords';
import { useAccountSecurity } from './useAccountSecurity';

/**
 * The form's key holds the user and the kind, so a change of either starts with empty fields
 * instead of reusing what was typed for the other.
 */
export function AccountSecurityEdit() {
  const { kind: named } = useLocalSearchParams();
  // A route parameter can be missing, repeated or any text. Looking it up in the list yields a
  // typed kind, or undefined, which leads back to the account page.
  const kind = SECURITY_KINDS.find((one) => one === named);
  if (!kind) return <Redirect href="/account-security" />;
  return (
    <SignedInPage>
      {(user) => <SecurityForm key={`${user.id} ${kind}`} user={user} kind={kind} />}
    </SignedInPage>
  );
}

/**
 * The title for a phone or e-mail depends on whether the account already has one. The caller
 * passes the signed-in user until the record has loaded, so the title needn't wait for it.
 */
function useTitle(
  kind: SecurityKind,
  { phone, email }: Pick<AccountSecurityInfo, 'phone' | 'email'>,
): string {
  const { t } = useTranslation();
  if (kind === 'password') return t('security.passwordLabel');
  if (kind === 'username') return t('security.usernameLabel');
  if (kind === 'phone') return phone ? t('security.changePhone') : t('security.bindPhone');
  return email ? t('security.changeEmail') : t('security.bindEmail');
}

export function SecurityForm({ kind, user }: { kind: SecurityKind; user: User }) {
  const ownerId = user.id;
  const { t } = useTranslation();
  const { updateAccountDetails } = useAuth();
  const router = useRouter();
  const leave = useGoBackOr(() => router.replace('/account-security'));
  const toast = useToast();
  const { record, status, reload } = useAccountSecurity(ownerId);

  const onDone = async (changed: AccountSecurityInfo, message: string) => {
    // The server has made the change, so a failure to store it on this device doesn't matter.
    await updateAccountDetails(ownerId, changed).catch(() => {});
    // The message is shown only if `leave` reports success by its return value.
    if (leave()) toast.success(message);
  };

  return (
    <SettingsScreen title={useTitle(kind, record ?? user)}>
      <ScrollView
        contentContainerStyle={settingsLayout.body}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
      >
        {record ? (
          <Form kind={kind} ownerId={ownerId} record={record} onDone={onDone} />
        ) : (
          <View style={settingsLayout.inset}>
            <SettingsFeedback
              loading
              error={status === 'failed' ? t('security.loadFailed') : undefined}
              onRetry={reload}
            />
          </View>
        )}
      </ScrollView>
    </SettingsScreen>
  );
}

/**
 * Phone and e-mail share one form. After the two checks, TypeScript must be able to narrow `kind`
 * to what `ContactForm` accepts, so a further kind needs its own branch here before the code
 * compiles.
 */
function Form({ kind, ...form }: SecurityFormProps & { kind: SecurityKind }) {
  if (kind === 'password') return <PasswordForm {...form} />;
  if (kind === 'username') return <AccountIdForm {...form} />;
  return <ContactForm {...form} kind={kind} />;
}
