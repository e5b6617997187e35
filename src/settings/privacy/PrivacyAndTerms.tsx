import { ScrollView, StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { IS_CN_STORE_BUILD } from '@/platform/system/buildChannel';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { WithdrawPrivacyConsent } from '../privacy-gate/WithdrawPrivacyConsent';
import { AiDataSetting } from './AiDataSetting';
import { CrossSiteSetting } from './CrossSiteSetting';

export function PrivacyAndTerms() {
  const { t } = useTranslation();
  return (
    <SignedInPage>
      {(user) => (
        <SettingsScreen title={t('settings.privacyAndTerms')}>
          <ScrollView contentContainerStyle={settingsLayout.body}>
            <AiDataSetting />
            <CrossSiteSetting key={user.id} ownerId={user.id} />
            <SettingsGroup style={styles.group}>
              <SettingsRow
                label={t('settings.privacyPolicy')}
                onPress={() => pushPage('/legal?doc=privacy')}
              />
              <SettingsRow
                label={t('settings.termsOfService')}
                onPress={() => pushPage('/legal?doc=terms')}
                last
              />
            </SettingsGroup>
            {IS_CN_STORE_BUILD && (
              <View style={styles.group}>
                <WithdrawPrivacyConsent />
              </View>
            )}
          </ScrollView>
        </SettingsScreen>
      )}
    </SignedInPage>
  );
}

const styles = StyleSheet.create({ group: { marginTop: 22 } });
