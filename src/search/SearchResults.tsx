/*
 * Turns the query and the tab into one flat list of section heads, chats and other hits, with
 * failed categories above it and a spinner below while something loads. `useSearchSources`
 * supplies the rows; this component draws them and connects them to opening, unfolding and
 * changing tabs. Which groups are unfolded is kept here and belongs to one query. Callbacks and
 * terms keep their identity between renders, because the memoised rows would otherwise be drawn
 * again each time.
 */
import { memo, useCallback, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { Conversation } from '@/api/records/conversation';
import { useTranslation } from '@/i18n/translation';
import { toggled } from '@/lib/changedCopies';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ChatHits } from './ChatHits';
import { HitRow } from './HitRow';
import { openChatHit, useOpenHit } from './openHit';
import type { SearchHit } from './ranking';
import { type Category, labelOf, type ResultRow, type SearchTab } from './resultList';
import { useSearchSources } from './useSearchSources';

/**
 * Means that everything is folded. It is shared, hence the read-only type.
 */
const NO_GROUPS: ReadonlySet<string> = new Set();

type SearchResultsProps = {
  ownerId: string;
  /**
   * Empty until something is typed, which shows the hint instead of a list.
   */
  query: string;
  tab: SearchTab;
  onChooseTab: (tab: SearchTab) => void;
};

export const SearchResults = memo(function SearchResults({
  ownerId,
  query,
  tab,
  onChooseTab,
}: SearchResultsProps) {
  const { t } = useTranslation();
  const column = useColumn();
  const { rows, loading, failures, retry } = useSearchSources(ownerId, query, tab);
  // The whole query is one term, with each run of whitespace made a single space: "new   york"
  // gives ["new york"]. The memo keeps the same array until the query changes.
  const terms = useMemo(() => (query ? [query.replace(/\s+/g, ' ')] : []), [query]);
  const { isUnfolded, toggle } = useUnfoldedGroups(query);
  const { openingFriend, openHit } = useOpenHit();
  // Changes only with the query, when `terms` changes too, so it causes no extra rendering of
  // chats.
  const openChat = useCallback((hit: Conversation) => openChatHit(hit, query), [query]);
  // `open` stays the same function, so that rows aren't rendered again.
  const latestOpen = useRef(openHit);
  // Set in each render, because `useOpenHit` returns a new function each time and a tap should
  // reach the latest one.
  latestOpen.current = openHit;
  const open = useCallback((hit: SearchHit) => latestOpen.current(hit), []);

  // The early returns have to stay below the hooks, which must run in the same order in every
  // render.
  if (!query) return <Notice icon="search-outline" text={t('search.hint')} />;
  // Nothing found is said only when loading is over and no category failed. Otherwise the list is
  // drawn, even without rows, for its spinner and its retry buttons.
  if (!rows.length && !loading && !failures.length) return <Notice text={t('search.none')} />;

  const draw = (row: ResultRow) => {
    switch (row.type) {
      // "View all" leads to the tab of the same category, so the parent's tab setter can be passed
      // as it is.
      case 'head':
        return <SectionHead category={row.category} hasMore={row.hasMore} onMore={onChooseTab} />;
      case 'chat':
        return (
          <ChatHits
            group={row.group}
            terms={terms}
            isUnfolded={isUnfolded(row.group.key)}
            onToggle={toggle}
            onOpen={openChat}
          />
        );
      // Only friends can be shown as opening, since their room's id has to be fetched before the
      // page can be pushed.
      case 'hit':
        return (
          <HitRow
            hit={row.hit}
            terms={terms}
            isOpening={row.hit.kind === 'friend' && row.hit.item.user_id === openingFriend}
            onOpen={open}
          />
        );
    }
  };
  return (
    <FlatList
      data={rows}
      keyExtractor={({ key }) => key}
      renderItem={({ item }) => draw(item)}
      ListHeaderComponent={
        <>
          {failures.map((category) => (
            <Failure key={category} category={category} onRetry={retry} />
          ))}
        </>
      }
      ListFooterComponent={
        loading ? (
          <View style={styles.waiting}>
            <Spinner />
          </View>
        ) : null
      }
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dismissOnDrag}
      contentContainerStyle={[styles.list, column]}
      style={styles.fill}
    />
  );
});

/**
 * Remembers the unfolded groups together with the query they were unfolded for, so that a new
 * query starts with all of them folded, without an effect to reset the state.
 */
function useUnfoldedGroups(query: string) {
  const [unfolded, setUnfolded] = useState({ query, keys: NO_GROUPS });
  // Keys stored for another query are ignored. If "tea" has an unfolded chat and the query becomes
  // "team", that chat is folded in the very first render.
  const keys = unfolded.query === query ? unfolded.keys : NO_GROUPS;
  // Works from the last state, so that two quick toggles don't undo each other, and starts from
  // the empty set if that state belongs to another query.
  const toggle = useCallback(
    (key: string) =>
      setUnfolded((last) => ({ query, keys: toggled(last.query === query ? last.keys : NO_GROUPS, key) })),
    [query],
  );
  return { isUnfolded: (key: string) => keys.has(key), toggle };
}

type SectionHeadProps = { category: Category; hasMore: boolean; onMore: (tab: SearchTab) => void };

function SectionHead({ category, hasMore, onMore }: SectionHeadProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Also part of the button's label, so that a screen reader can tell the "view all" buttons of
  // different sections apart.
  const name = t(labelOf(category));
  return (
    <View style={styles.head}>
      <Text accessibilityRole="header" aria-level={2} style={[styles.headText, { color: colors.textDim }]}>
        {name}
      </Text>
      {hasMore && (
        <Touchable
          accessibilityLabel={`${t('drawer.viewAll')} · ${name}`}
          hitSlop={8}
          onPress={() => onMore(category)}
          style={styles.more}
        >
          <Text style={[styles.moreText, { color: colors.selected }]}>{t('drawer.viewAll')}</Text>
        </Touchable>
      )}
    </View>
  );
}

/**
 * The whole row is the button, and it retries just this category; the results of the others stay
 * in the list.
 */
function Failure({ category, onRetry }: { category: Category; onRetry: (category: Category) => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Touchable onPress={() => onRetry(category)} style={styles.failure}>
      <Ionicons name="refresh" size={18} color={colors.danger} />
      <Text style={[styles.failureText, { color: colors.danger }]}>
        {[t(labelOf(category)), t('common.loadFailed'), t('common.retry')].join(' · ')}
      </Text>
    </Touchable>
  );
}

/**
 * Takes the place of the list. The live region lets screen readers announce the text when it
 * changes.
 */
function Notice({ icon, text }: { icon?: IconName; text: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.notice}>
      {icon && <Ionicons name={icon} size={32} color={colors.textFaint} />}
      <Text accessibilityLiveRegion="polite" style={[styles.noticeText, { color: colors.textDim }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  list: { paddingBottom: space.lg },
  waiting: { padding: space.lg, alignItems: 'center' },
  head: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: space.md,
    paddingHorizontal: space.lg,
    paddingBottom: space.xs,
  },
  headText: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  more: { minHeight: 28, justifyContent: 'flex-end' },
  moreText: { fontSize: 14, lineHeight: 20 },
  failure: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.lg,
    outlineOffset: -2,
  },
  failureText: { flex: 1, fontSize: 14, lineHeight: 20 },
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.md, padding: space.xxl },
  noticeText: { maxWidth: 320, fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
