/*
 * Shows an account's credit history as an endless list. Pages are fetched by offset into one
 * infinite query, flattened into a list without repeats, and drawn as rows of a single card.
 * Reading on stops after a failed page until the user taps the retry button in the footer, whereas
 * a failure of the list itself is reported in the header.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import type { CreditUsageItem } from '@/api/endpoints/account/usage';
import { useNextPage } from '@/cache/useNextPage';
import { usePullToRefresh } from '@/cache/usePullToRefresh';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { useRefetchOnFocus } from '@/navigation/useRefetchOnFocus';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { CreditUsageRow } from './CreditUsageRow';

type Page = { items?: readonly CreditUsageItem[] | null };

/** New entries shift the pages, so that an entry may be on two of them. */
function uniqueItems(pages: readonly Page[]): CreditUsageItem[] {
  // The first copy of an entry wins. A Map keeps the order of insertion, so pages [a, b] and [b,
  // c] give a, b, c in the server's order, and the list gets no duplicate keys.
  const byId = new Map<string, CreditUsageItem>();
  for (const item of pages.flatMap(({ items }) => items ?? [])) {
    if (!byId.has(item.id)) byId.set(item.id, item);
  }
  return [...byId.values()];
}

/**
 * The owner's id is part of the query key, so each account has its own cached history.
 */
export function CreditsDetail({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const queryKey = ['credit-usage-history', ownerId] as const;
  const history = useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam, signal }) => api.getCreditUsageHistory(pageParam, undefined, { ownerId, signal }),
    initialPageParam: 0,
    // A null offset becomes undefined, which is how the query learns that there is no further
    // page. An offset of 0 would still count as a page.
    getNextPageParam: ({ next_offset }) => next_offset ?? undefined,
  });
  useRefetchOnFocus(queryKey);

  const { data, isPending, isFetching, isFetchNextPageError, isFetchingNextPage, hasNextPage } = history;
  // Memoized on `data`, so that renders which only change the fetch status keep the same array and
  // FlatList doesn't go through its rows again.
  const items = useMemo(() => uniqueItems(data?.pages ?? []), [data]);
  const pull = usePullToRefresh(history.refetch);
  // No page is read while another fetch runs, because fetchNextPage would by default cancel a
  // refetch in progress. After a failed page, scrolling must not repeat the request each time the
  // end is reached, so only the retry button goes on.
  const loadNextPage = useNextPage({
    count: data?.pages.length ?? 0,
    mayRead: hasNextPage && !isFetching && !isFetchNextPageError,
    read: history.fetchNextPage,
  });
  return (
    <SettingsScreen title={t('billing.usageTitle')}>
      <FlatList
        tabIndex={0}
        data={items}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => (
          <CreditUsageRow item={item} first={index === 0} last={index === items.length - 1} />
        )}
        contentContainerStyle={settingsLayout.body}
        refreshControl={<RefreshControl {...pull} />}
        onEndReached={loadNextPage}
        onEndReachedThreshold={0.25}
        ListHeaderComponent={
          <SettingsFeedback
            loading={isPending}
            error={hasLoadFailed(history) && !isFetchNextPageError ? t('common.loadFailed') : undefined}
            retrying={isFetching}
            onRetry={() => void history.refetch()}
          />
        }
        ListEmptyComponent={data ? <EmptyNote text={t('billing.usageEmpty')} /> : null}
        ListFooterComponent={
          <View style={styles.foot}>
            {isFetchingNextPage ? (
              <Spinner />
            ) : (
              isFetchNextPageError && (
                <PillButton label={t('common.retry')} onPress={() => void history.fetchNextPage()} />
              )
            )}
          </View>
        }
      />
    </SettingsScreen>
  );
}

/**
 * The footer keeps its height when it is empty, so the list doesn't jump when the spinner or the
 * button appears.
 */
const styles = StyleSheet.create({
  foot: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
