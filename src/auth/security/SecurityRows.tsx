/*
 * Renders the settings rows for an account's ID and its ways to sign in. Both groups take the same
 * `record`, where null means that it has not arrived: the rows then keep their place, but are
 * disabled and have no value. With a record, pressing a row opens the edit page for its kind. The
 * rows of connected providers only inform and have no press handler.
 */
import { Platform } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { LateSpinner } from '@/ui/controls/LateSpinner';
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

/**
 * Returns a handler, so calling it during render only binds `kind`; the page opens on the press.
 */
const openForm = (kind: SecurityKind) => () =>
  pushPage({ pathname: '/account-security-edit', params: { kind } });

type RowsProps = { record: AccountSecurityInfo | null };

const SPINNER_DELAY_MS = 200;

/**
 * The value is null while loading, but an empty string for a loaded record without an
 * `account_id`.
 */
export function AccountIdRow({ record }: RowsProps) {
  const { t } = useTranslation();
  return (
    <SettingsGroup>
      <SettingsRow
        label={t('security.usernameLabel')}
        value={record && (record.account_id ?? '')}
        disabled={!record}
        trailing={!record && <LateSpinner after={SPINNER_DELAY_MS} />}
        leading={<DimIcon name="person-outline" />}
        onPress={openForm('username')}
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

export function SignInRows({ record }: RowsProps) {
  const { t } = useTranslation();
  // Empty while loading as well as for a record without the field. The password row then closes
  // the group, because no provider row follows it.
  const providers = record?.social_providers ?? [];
  // The values passed in are computed even without a record, so `record?.phone_masked ||
  // t('security.bind')` would offer to bind a phone that may already be bound. This turns them
  // into null until the record is there.
  const valueWhenLoaded = (value: string) => (record ? value : null);
  const disabled = !record;
  const nameOf = (provider: string) => {
    if (provider === 'apple') return 'Apple';
    return provider === 'wechat' ? t('friendProfile.via.wechat') : 'Google';
  };
  return (
    <SettingsGroup>
      <SettingsRow
        label={t('security.phoneLabel')}
        value={valueWhenLoaded(record?.phone_masked || t('security.bind'))}
        disabled={disabled}
        leading={<DimIcon name="phone-portrait-outline" />}
        onPress={openForm('phone')}
      />
      <SettingsRow
        label={t('security.emailLabel')}
        value={valueWhenLoaded(record?.email_masked || t('security.bind'))}
        disabled={disabled}
        leading={<DimIcon name="mail-outline" />}
        onPress={openForm('email')}
      />
      {(!record || offersPassword(Platform.OS, record)) && (
        <SettingsRow
          label={t('security.passwordLabel')}
          value={valueWhenLoaded(
            t(record?.has_password ? 'security.passwordChange' : 'security.passwordUnset'),
          )}
          disabled={disabled}
          leading={<DimIcon name="key-outline" />}
          onPress={openForm('password')}
          last={providers.length === 0}
        />
      )}
      {providers.map((provider, index) => {
        // Undefined for a provider outside the map, whose row then has no icon.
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
