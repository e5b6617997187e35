/*
 * Lists the websites that the user is signed in to in the cloud browser, and signs them out of one
 * after a confirmation. The list comes from the query for the computer's state. A row's button
 * only stores the domain and opens the sheet; confirming there starts the sign-out. While it runs,
 * that row shows a spinner and the buttons of the other rows are disabled.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { LoggedInSite } from '@/api/endpoints/devices/computers';
import { SignedInPage } from '@/auth/SignedInPage';
import { sortedSites } from '@/computers/computerLists';
import { computerStateQuery } from '@/computers/computerQueries';
import { lastUsedLabel } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { Ionicons } from '@/ui/icons/Ionicons';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SiteIcon } from './SiteIcon';
import { useSiteSignOut } from './useSiteSignOut';

/**
 * The key gives each user a page of their own, so a chosen domain or an open sheet doesn't survive
 * a change of account.
 */
export const WebsiteData = () => (
  <SignedInPage>{(user) => <SignedInSites key={user.id} ownerId={user.id} />}</SignedInPage>
);

function SignedInSites({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const query = useQuery(computerStateQuery(ownerId));
  const { data } = query;
  // `signingOut` is the domain being signed out, or empty if there is none; the rows' spinner and
  // disabled state both derive from it.
  const { signingOut, signOut } = useSiteSignOut(ownerId);
  // Kept apart from `isConfirming`, so the sheet's title still names the website while the sheet
  // closes.
  const [domain, setDomain] = useState('');
  const [isConfirming, setConfirming] = useState(false);
  // A missing cloud computer gives an empty list, which leads to the note below.
  const sites = sortedSites(data?.cloud?.logged_in ?? []);
  // The list and its note wait for data, so the page doesn't claim that there are no websites
  // while the first load is running or after it failed. `QueryFeedback` gets the query for those
  // cases.
  return (
    <SettingsScreen title={t('computer.websiteData')}>
      <ScrollView contentContainerStyle={settingsLayout.body}>
        <View style={settingsLayout.inset}>
          <QueryFeedback query={query} />
        </View>
        {data && (
          <>
            <Introduction />
            {sites.length > 0 ? (
              <SettingsGroup>
                {sites.map((site, index) => (
                  <SiteRow
                    key={site.domain}
                    site={site}
                    last={index === sites.length - 1}
                    isSigningOut={signingOut === site.domain}
                    disabled={signingOut !== ''}
                    onSignOut={() => {
                      // The sheet reads the domain for its title and for the sign-out, so it must
                      // be set together with the flag. React batches both updates into one render.
                      setDomain(site.domain);
                      setConfirming(true);
                    }}
                  />
                ))}
              </SettingsGroup>
            ) : (
              <SettingsGroup>
                <EmptyNote text={t('computer.noWebsiteData')} />
              </SettingsGroup>
            )}
          </>
        )}
      </ScrollView>
      <ConfirmSheet
        visible={isConfirming}
        title={t('computer.logoutConfirm', { domain })}
        message={t('computer.logoutMessage')}
        confirmLabel={t('computer.logout')}
        destructive={false}
        onConfirm={() => void signOut(domain)}
        onClose={() => setConfirming(false)}
      />
    </SettingsScreen>
  );
}

function Introduction() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={styles.lead}>
      <Text style={[styles.leadText, { color: colors.textDim }]}>{t('computer.websiteDataLead')}</Text>
      <View style={styles.privacyLine}>
        <Ionicons name="lock-closed-outline" size={13} color={colors.textDim} />
        <Text style={[styles.privacyText, { color: colors.textDim }]}>{t('computer.homePrivate')}</Text>
      </View>
    </View>
  );
}

type SiteRowProps = {
  site: LoggedInSite;
  last: boolean;
  /**
   * Puts a spinner in place of the button.
   */
  isSigningOut: boolean;
  /**
   * Set during a sign-out of another row as well, so a second one can't be started meanwhile.
   */
  disabled: boolean;
  onSignOut: () => void;
};

/**
 * The accessibility label adds the domain, because the button's visible label is the same in each
 * row. In the name, mail.example.com can break before ".example" and before ".com".
 */
function SiteRow({ site: { domain, last_used }, last, isSigningOut, disabled, onSignOut }: SiteRowProps) {
  const { t } = useTranslation();
  return (
    <SettingsRow
      last={last}
      leading={<SiteIcon host={domain} />}
      // Zero-width spaces let a long domain name wrap at its dots.
      label={domain.replaceAll('.', '\u200b.')}
      detail={lastUsedLabel(last_used, t)}
      trailing={
        isSigningOut ? (
          <Spinner />
        ) : (
          <PillButton
            small
            label={t('computer.logout')}
            accessibilityLabel={`${t('computer.logout')} ${domain}`}
            disabled={disabled}
            onPress={onSignOut}
          />
        )
      }
    />
  );
}

/**
 * `flexShrink` lets the privacy text wrap beside its icon instead of running past the edge.
 */
const styles = StyleSheet.create({
  lead: { gap: 8, marginHorizontal: 8, marginBottom: 16 },
  leadText: { fontSize: 14, lineHeight: 20 },
  privacyLine: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  privacyText: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
});
