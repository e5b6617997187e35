import { useRouter } from 'expo-router';
import { Platform } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { SecurityKind } from './securityForms';
import { type AccountSecurityInfo, offersPassword } from './securityRecords';

function DimIcon({ name }: { name: IconName }) {
  const { colors } = useTheme();
  return <Ionicons name={name} size={20} color={colors.textDim} />;
}

function useOpenForm() {
  const router = useRouter();
  return (kind: SecurityKind) => () => router.push({ pathname: '/account-security-edit', params: { kind } });
}

export function AccountIdRow({ record }: { record: AccountSecurityInfo }) {
  const { t } = useTranslation();
  const open = useOpenForm();
  return (
    <SettingsGroup>
      <SettingsRow
        label={t('security.usernameLabel')}
        value={record.account_id ?? ''}
        leading={<DimIcon name="person-outline" />}
        onPress={open('username')}
        last
      />
    </SettingsGroup>
  );
}

const PROVIDER_ICONS: ReadonlyMap<string, IconName> = new Map([
  ['apple', 'logo-apple'],
  ['wechat', 'logo-wechat'],
  ['google', 'logo-google'],
]);

/** The ways to sign in. */
export function SignInRows({ record }: { record: AccountSecurityInfo }) {
  const { t } = useTranslation();
  const open = useOpenForm();
  const providers = record.social_providers ?? [];
  const nameOf = (provider: string) => {
    if (provider === 'apple') return 'Apple';
    return provider === 'wechat' ? t('friendProfile.via.wechat') : 'Google';
  };
  return (
    <SettingsGroup>
      <SettingsRow
        label={t('security.phoneLabel')}
        value={record.phone_masked || t('security.bind')}
        leading={<DimIcon name="phone-portrait-outline" />}
        onPress={open('phone')}
      />
      <SettingsRow
        label={t('security.emailLabel')}
        value={record.email_masked || t('security.bind')}
        leading={<DimIcon name="mail-outline" />}
        onPress={open('email')}
      />
      {offersPassword(Platform.OS, record) && (
        <SettingsRow
          label={t('security.passwordLabel')}
          value={record.has_password ? t('security.passwordChange') : t('security.passwordUnset')}
          leading={<DimIcon name="key-outline" />}
          onPress={open('password')}
          last={providers.length === 0}
        />
      )}
      {providers.map((provider, index) => {
        const icon = PROVIDER_ICONS.get(provider);
        return (
          <SettingsRow
            key={provider}
            label={nameOf(provider)}
            value={t('security.connected')}
            leading={icon && <DimIcon name={icon} />}
            last={index === providers.length - 1}
          />
        );
      })}
    </SettingsGroup>
  );
}
