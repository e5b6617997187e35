/*
 * Shows the visitor and page view counts of one site for a period of 7 or 30 days. The chosen
 * period is part of the query key, so switching it selects another result, and a single response
 * feeds the totals, the chart and the lists. Below the totals stands one of three things: the
 * cards with data, the feedback about a failed load, or a card with a spinner. The lists share one
 * table layout and differ in how they turn a row's key into a name.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { groupedCount } from '@/i18n/numbers';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { AccountSegments } from '@/ui/controls/AccountSegments';
import { Spinner } from '@/ui/controls/Spinner';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { AppSiteAnalytics, AppSiteStatRow } from './appSite';
import { SiteCard } from './SiteCard';
import { TrendChart } from './TrendChart';
import { TREND_HEIGHT } from './trendLines';

export function SiteAnalytics({ appId }: { appId: string }) {
  const { t } = useTranslation();
  const [days, setDays] = useState<7 | 30>(30);
  // Both appId and days are in the key, so each period has its own cache entry and the numbers for
  // 30 days can't be stored as those for 7.
  const analytics = useQuery({
    queryKey: ['app-analytics', appId, days],
    queryFn: () => api.getAppAnalytics(appId, days),
  });
  const { data } = analytics;
  // Data takes precedence over a failure: if a refetch fails while numbers are loaded, they stay
  // on screen, and QueryFeedback appears only when there is nothing to show.
  const hasFailed = hasLoadFailed(analytics);
  return (
    <View style={styles.cards}>
      <View style={styles.totals}>
        <Total label={t('sites.visitors')} count={data?.visitors} />
        <Total label={t('sites.pageviews')} count={data?.pageviews} />
        <AccountSegments
          ink
          compact
          label={t('sites.analytics')}
          value={days}
          onChange={setDays}
          options={[
            { value: 7, label: t('sites.days7') },
            { value: 30, label: t('sites.days30') },
          ]}
        />
      </View>
      {data && <Visits data={data} />}
      {!data && hasFailed && <QueryFeedback query={analytics} />}
      {!data && !hasFailed && (
        <SiteCard title={t('sites.trend')} subtitle={t('sites.daily')}>
          <View style={styles.waiting}>
            <Spinner />
          </View>
        </SiteCard>
      )}
    </View>
  );
}

/**
 * Null and undefined both appear as a dash, so an unknown count, such as one still loading, can be
 * told from a real 0.
 */
function Total({ label, count }: { label: string; count: number | null | undefined }) {
  const { colors } = useTheme();
  return (
    <View>
      <Text style={[styles.dim, { color: colors.textDim }]}>{label}</Text>
      <Text style={[styles.total, { color: colors.text }]}>{count == null ? '–' : groupedCount(count)}</Text>
    </View>
  );
}

/**
 * The lookup falls back to the key itself: with the map of devices, 'mobile' gives the translated
 * word, while a key without an entry, such as 'tablet', stays 'tablet'.
 */
const labelFor = (names: ReadonlyMap<string, string>) => (key: string) => names.get(key) ?? key;

/**
 * Zero or missing page views add a note below the chart but hide none of the cards, because each
 * list decides for itself whether it is empty. A missing series is drawn as a chart without days.
 */
function Visits({ data }: { data: AppSiteAnalytics }) {
  const { t } = useTranslation();
  const sourceOf = labelFor(
    new Map([
      ['site', t('sites.srcSite')],
      ['link', t('sites.srcLink')],
    ]),
  );
  const deviceOf = labelFor(
    new Map([
      ['mobile', t('sites.mobile')],
      ['desktop', t('sites.desktop')],
    ]),
  );
  // These two cards are left out when their list is null or empty, whereas pages, sources and
  // devices keep their card and let ListRows show the empty text.
  const { countries, referrers } = data;
  return (
    <>
      <SiteCard title={t('sites.trend')} subtitle={t('sites.daily')}>
        <TrendChart days={data.series ?? []} />
      </SiteCard>
      {!data.pageviews && <EmptyNote title={t('sites.empty')} text={t('sites.emptyHint')} />}
      <SiteCard title={t('sites.topPages')}>
        <ListRows rows={data.top_pages} />
      </SiteCard>
      <SiteCard title={t('sites.sources')}>
        <ListRows rows={data.sources} nameOf={sourceOf} />
      </SiteCard>
      <SiteCard title={t('sites.devices')}>
        <ListRows rows={data.devices} nameOf={deviceOf} />
      </SiteCard>
      {!!countries?.length && (
        <SiteCard title={t('sites.regions')}>
          <ListRows rows={countries} />
        </SiteCard>
      )}
      {!!referrers?.length && (
        <SiteCard title={t('sites.referrers')}>
          <ListRows rows={referrers} />
        </SiteCard>
      )}
    </>
  );
}

type ListRowsProps = {
  rows: readonly AppSiteStatRow[] | null | undefined;
  nameOf?: (key: string) => string;
};

/**
 * Keys must be unique within a list, as React identifies the rows by them. A name that comes out
 * empty shows as a dash, and a missing count shows as 0 here, unlike in Total. Each row is one
 * accessible element, so a screen reader treats the name and its numbers as a unit.
 */
function ListRows({ rows, nameOf = (key) => key }: ListRowsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const dim = { color: colors.textDim };
  if (!rows?.length) return <Text style={[styles.dim, dim]}>{t('sites.empty')}</Text>;
  // Heading and data rows share this style. Together with the empty flexible cell in the heading
  // and the fixed width of the numbers, it keeps the column titles above their columns.
  const line = [styles.line, { borderBottomColor: colors.border }];
  return (
    <>
      <View style={line}>
        <View style={styles.key} />
        <Text style={[styles.number, dim]}>{t('sites.visitors')}</Text>
        <Text style={[styles.number, dim]}>{t('sites.pageviews')}</Text>
      </View>
      {rows.map(({ key, visitors, pageviews }) => (
        <View key={key} accessible style={line}>
          <Text numberOfLines={1} style={[styles.key, { color: colors.text }]}>
            {nameOf(key) || '—'}
          </Text>
          <Text style={[styles.number, { color: colors.text }]}>{groupedCount(visitors ?? 0)}</Text>
          <Text style={[styles.number, { color: colors.text }]}>{groupedCount(pageviews ?? 0)}</Text>
        </View>
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 12 },
  totals: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 16, marginBottom: 4 },
  dim: { fontSize: 14, lineHeight: 20 },
  total: { fontSize: 26, lineHeight: 34, fontWeight: '600', fontVariant: ['tabular-nums'] },
  waiting: { height: TREND_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  key: { flex: 1, fontSize: 14, lineHeight: 20 },
  number: { width: 76, fontSize: 14, lineHeight: 20, textAlign: 'right', fontVariant: ['tabular-nums'] },
});
