import { useRouter } from 'expo-router';
import { useComputersCopy } from '@/computers/computersCopy';
import { useTranslation } from '@/i18n/translation';
import { asHref } from '@/navigation/openRoutes';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';

/** The parts of the app that have settings of their own. */
export function FeaturesCard({ first }: { first: boolean }) {
  const { t } = useTranslation();
  const router = useRouter();
  const { computers } = useComputersCopy();
  return (
    <>
      <SettingsLabel first={first}>{t('settingsHome.features')}</SettingsLabel>
      <SettingsGroup>
        <SettingsRow
          last
          icon="desktop-outline"
          label={computers}
          onPress={() => router.push(asHref('/computers'))}
        />
      </SettingsGroup>
    </>
  );
}
