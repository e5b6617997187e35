import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { openAddress } from '@/platform/network/openAddress';
import { PressArea } from '@/ui/controls/PressArea';
import { ChipTabs } from '@/ui/controls/Tabs';
import { IconButton } from '@/ui/header/IconButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useColumn } from '@/ui/layout/contentColumn';
import { ListPage } from '@/ui/pages/ListPage';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useShareText } from '@/ui/toast/useShareText';
import { type AppSite, isPropagating } from './appSite';
import { SiteAnalytics } from './SiteAnalytics';
import { SiteSettings } from './SiteSettings';
import { useAppSite } from './useAppSite';

export function AppSiteScreen() {
  const { id = '', tab } = useLocalSearchParams<{ id?: string; tab?: string }>();
  return (
    <SignedInPage>
      {(user) => <SitePage key={`${user.id} ${id}`} appId={id} startsWithAnalytics={tab === 'analytics'} />}
    </SignedInPage>
  );
}

type SitePageProps = { appId: string; startsWithAnalytics: boolean };

function SitePage({ appId, startsWithAnalytics }: SitePageProps) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  const page = useAppSite(appId);
  const share = useShareText();
  const [tab, setTab] = useState<'settings' | 'analytics'>(startsWithAnalytics ? 'analytics' : 'settings');
  const { site } = page;
  const link = site?.published ? site.url : null;
  return (
    <ListPage>
      <ScreenHeader
        title={site?.title ?? ''}
        oneButton
        divider={false}
        right={
          link && (
            <IconButton
              name="share-outline"
              label={t('apps.share')}
              onPress={() => share(link, site?.title ?? '')}
            />
          )
        }
      />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, column, { paddingBottom: 40 + bottom }]}
      >
        {!site && (
          <SettingsFeedback
            loading
            error={page.hasFailed ? t(page.isGone ? 'errors.notFound' : 'common.loadFailed') : undefined}
            retrying={page.isFetching}
            onRetry={page.isGone ? undefined : page.reload}
          />
        )}
        {site && (
          <>
            <SiteHeading site={site} />
            <ChipTabs
              inset={0}
              value={tab}
              onChange={setTab}
              style={styles.tabs}
              tabs={[
                { key: 'settings', label: t('sites.settings') },
                { key: 'analytics', label: t('sites.analytics') },
              ]}
            />
            {tab === 'settings' ? (
              <SiteSettings appId={appId} site={site} page={page} />
            ) : (
              <SiteAnalytics appId={appId} />
            )}
          </>
        )}
      </ScrollView>
    </ListPage>
  );
}

function SiteHeading({ site }: { site: AppSite }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { published, host, url } = site;
  return (
    <View>
      <Text style={[styles.title, { color: colors.text }]}>{site.title}</Text>
      {published && host && url ? (
        <PressArea
          accessibilityRole="link"
          hitSlop={10}
          onPress={() => void openAddress(url).catch(() => {})}
        >
          <Text style={[styles.host, { color: colors.selected }]}>{host}</Text>
        </PressArea>
      ) : (
        <Text style={[styles.host, { color: colors.textDim }]}>{t('sites.unpublished')}</Text>
      )}
      {isPropagating(site) && (
        <Text style={[styles.host, { color: colors.textDim }]}>{t('sites.dnsPending')}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 8, gap: 16 },
  tabs: { marginVertical: -5 },
  title: { fontSize: 26, lineHeight: 34, fontWeight: '600' },
  host: { fontSize: 14, lineHeight: 20 },
});
