/*
 * Puts the usage page together for the signed-in account: the overview of credits and storage, and
 * below it a row that leads to the credits page. `SignedInPage` hands over the account's ID. It is
 * also the key of the overview, so another account gets a newly mounted one without the state of
 * the last.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { UsageOverview } from './UsageOverview';

export function UsageScreen() {
  const { t } = useTranslation();
  return (
    <SignedInPage>
      {({ id }) => (
        <SettingsScreen title={t('billing.usageSection')}>
          <ScrollView contentContainerStyle={settingsLayout.body}>
            <UsageOverview key={id} ownerId={id} />
            <SettingsGroup style={styles.history}>
              <SettingsRow last label={t('billing.usageTitle')} onPress={() => pushPage('/usage/credits')} />
            </SettingsGroup>
          </ScrollView>
        </SettingsScreen>
      )}
    </SignedInPage>
  );
}

const styles = StyleSheet.create({ history: { marginTop: 16 } });
