/*
 * Loads the credit balance and the storage use of one account as two independent queries, so that
 * one can appear or fail without the other. Each query yields its own piece of content: a
 * placeholder, the data or feedback. The pieces are then laid out in two cards, or in a single one
 * with a rule between them. `useUsageRefresh` keeps both queries up to date, and takes the reset
 * time from the loaded balance.
 */
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { balanceQuery } from '@/cache/account/balanceQuery';
import { storageUsageQuery } from '@/cache/account/storageUsageQuery';
import { useTranslation } from '@/i18n/translation';
import { isStillLoading } from '@/lib/queryStatus';
import { pushPage } from '@/navigation/openRoutes';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { allowanceStatus } from '@/usage/credits/balance';
import { UsageLimit } from '@/usage/meters/UsageLimit';
import { StorageSummary } from '@/usage/storage/StorageSummary';
import { CreditLimits } from './CreditLimits';
import { useUsageRefresh } from './useUsageRefresh';

type UsageOverviewProps = {
  ownerId: string;
  /** One card for credits and storage instead of two. */
  compact?: boolean;
};

export function UsageOverview({ ownerId, compact = false }: UsageOverviewProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const balance = useQuery(balanceQuery(ownerId));
  const storage = useQuery(storageUsageQuery(ownerId));
  // Null until the balance has loaded, or when it has no allowance with a reset time. The refresh
  // then goes without a timer for the reset.
  useUsageRefresh(ownerId, allowanceStatus(balance.data)?.resetsAt ?? null);

  // Feedback and data are decided separately here, so credits that are already loaded stay visible
  // when a later request fails.
  const creditsContent = (
    <>
      {isStillLoading(balance) ? <WaitingLimit /> : <QueryFeedback query={balance} />}
      {balance.data && <CreditLimits balance={balance.data} />}
    </>
  );
  // Loaded data comes first, so a failed refresh leaves the old summary in place. The title is
  // written out for the failed case, which has no summary to name the section.
  const storageContent = storage.data ? (
    <StorageSummary storage={storage.data} onPress={() => pushPage('/usage/storage')} />
  ) : isStillLoading(storage) ? (
    <WaitingLimit label={t('settings.storage')} />
  ) : (
    <>
      <Text style={[styles.title, { color: colors.text }]}>{t('settings.storage')}</Text>
      <QueryFeedback query={storage} />
    </>
  );
  if (!compact) {
    return (
      <View style={styles.cards}>
        <SettingsGroup padded>{creditsContent}</SettingsGroup>
        <SettingsGroup padded>{storageContent}</SettingsGroup>
      </View>
    );
  }
  return (
    <SettingsGroup padded style={styles.card}>
      {creditsContent}
      <View style={[styles.rule, { backgroundColor: colors.border }]} />
      {storageContent}
    </SettingsGroup>
  );
}

/** Gives a text without content the height of a line. */
const NO_BREAK_SPACE = '\u00a0';

/**
 * An empty meter in the place of the real one, so that the card has about its final height before
 * the data arrives. It is hidden from screen readers because it says nothing.
 */
const WaitingLimit = ({ label = NO_BREAK_SPACE }: { label?: string }) => (
  <View aria-hidden>
    <UsageLimit label={label} ratio={0} value={NO_BREAK_SPACE} right="" />
  </View>
);

const styles = StyleSheet.create({
  cards: { gap: 16 },
  card: { gap: 14 },
  rule: { height: StyleSheet.hairlineWidth },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
});
