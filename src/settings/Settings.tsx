/*
 * Lays out the settings page for the signed-in user: profile and usage first, then features,
 * general settings and information about the app. The same two groups are stacked on a narrow page
 * and stand side by side on a wide one.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { useContentWidth } from '@/ui/layout/contentColumn';
import { SettingsLabel } from '@/ui/pages/SettingsGroup';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { UsageOverview } from '@/usage/overview/UsageOverview';
import { AboutCard } from './AboutCard';
import { FeaturesCard } from './FeaturesCard';
import { GeneralCard } from './GeneralCard';
import { ProfileCard } from './ProfileCard';

const TWO_COLUMNS_FROM = 760;

export function Settings() {
  const { t } = useTranslation();
  const wide = useContentWidth() >= TWO_COLUMNS_FROM;
  // The keys make the profile and usage start afresh when the account changes. These two are
  // siblings, so the prefix keeps their keys distinct. `first` is set only when wide, because the
  // features then begin a column.
  return (
    <SignedInPage>
      {(user) => (
        <SettingsScreen title={t('tabs.settings')} isSection>
          <ScrollView
            contentContainerStyle={[settingsLayout.body, wide && styles.wide]}
            keyboardShouldPersistTaps="handled"
          >
            <View style={wide && styles.column}>
              <ProfileCard key={user.id} user={user} />
              <SettingsLabel>{t('settingsHome.usage')}</SettingsLabel>
              <UsageOverview key={`usage ${user.id}`} ownerId={user.id} compact />
            </View>
            <View style={wide && styles.column}>
              <FeaturesCard userId={user.id} first={wide} />
              <GeneralCard />
              <AboutCard />
            </View>
          </ScrollView>
        </SettingsScreen>
      )}
    </SignedInPage>
  );
}

/**
 * With the gap of 16, each column gets at most (960 - 16) / 2 = 472.
 */
const styles = StyleSheet.create({
  wide: { maxWidth: 960, flexDirection: 'row', alignItems: 'flex-start', gap: 16 },
  column: { flex: 1, minWidth: 0 },
});
