import { useRouter } from 'expo-router';
import { useTranslation } from '@/i18n/translation';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';

export function AboutCard() {
  const { t } = useTranslation();
  const router = useRouter();
  return (
    <>
      <SettingsLabel>{t('settingsHome.about')}</SettingsLabel>
      <SettingsGroup>
        <SettingsRow
          icon="shield-checkmark-outline"
          label={t('settings.privacyAndTerms')}
          onPress={() => router.push('/privacy-and-terms')}
        />
        <SettingsRow
          icon="pulse-outline"
          label={t('settings.serviceStatus')}
          onPress={() => router.push('/legal?doc=status')}
          last
        />
      </SettingsGroup>
    </>
  );
}
