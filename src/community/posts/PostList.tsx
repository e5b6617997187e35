/*
 * Shows pages of posts in a virtualized list with separators or as cards, and adds the menu sheets
 * that the cards open. Data and loading state come from the caller's pages object: reaching the
 * end asks it for more, and pulling down or retrying reloads it. An empty list shows a spinner, a
 * failure with a retry button or the caller's own content.
 */
import { type ReactElement, type ReactNode, useCallback } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { usePullToRefresh } from '@/cache/usePullToRefresh';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { useTheme } from '@/ui/theme/ThemeProvider';
import PostCard from './PostCard';
import { usePostMenu } from './usePostMenu';
import type { PostPages } from './usePostPages';

/**
 * Keeps the visible posts in place when others are inserted above them. A reader within 10 units
 * of the top is scrolled up to the new ones instead.
 */
const KEEPS_PLACE = { minIndexForVisible: 0, autoscrollToTopThreshold: 10 };
/**
 * Starts the line where the text of a row starts: 16 padding + 40 avatar + 10 gap = 66.
 */
const INSET_BESIDE_AVATAR = 66;
const EDGE = 16;

const idOf = ({ id }: CommunityPost) => id;

type PostListProps = {
  pages: PostPages;
  showAuthor?: boolean;
  cards?: boolean;
  head?: ReactElement;
  empty: ReactNode;
  canPull?: boolean;
};

export function PostList({
  pages,
  showAuthor = true,
  cards = false,
  head,
  empty,
  canPull = true,
}: PostListProps) {
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  const { open, sheets } = usePostMenu();
  // Called even if canPull is false, because hooks must run on each render; the result is then
  // left unused.
  const pull = usePullToRefresh(pages.reload);
  const renderItem = useCallback(
    ({ item }: { item: CommunityPost }) => (
      <PostCard post={item} onMenu={open} showAuthor={showAuthor} card={cards} />
    ),
    [open, showAuthor, cards],
  );
  // FlatList treats this function as a component type. A new function on each render would make
  // React unmount and rebuild the separators, so it changes only with showAuthor.
  const Line = useCallback(() => <Separator left={showAuthor ? INSET_BESIDE_AVATAR : EDGE} />, [showAuthor]);
  return (
    <>
      <FlatList
        data={pages.posts}
        keyExtractor={idOf}
        renderItem={renderItem}
        ItemSeparatorComponent={cards ? undefined : Line}
        ListHeaderComponent={head}
        ListEmptyComponent={<EmptyList pages={pages} empty={empty} />}
        ListFooterComponent={pages.isLoadingMore ? <Spinner style={styles.more} /> : null}
        onEndReached={pages.loadMore}
        onEndReachedThreshold={0.6}
        refreshControl={canPull ? <RefreshControl {...pull} /> : undefined}
        maintainVisibleContentPosition={KEEPS_PLACE}
        initialNumToRender={4}
        windowSize={7}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
        style={styles.list}
        contentContainerStyle={[column, cards && styles.cards, { paddingBottom: bottom + EDGE }]}
      />
      {sheets}
    </>
  );
}

function EmptyList({ pages, empty }: Pick<PostListProps, 'pages' | 'empty'>) {
  const { t } = useTranslation();
  const { isLoading, isFailed, isRetrying, reload } = pages;
  // The order matters: loading comes before failure, and the caller's empty content appears only
  // when neither holds. Otherwise the first load would already claim that there are no posts.
  if (isLoading) return <Spinner style={styles.first} />;
  if (!isFailed) return empty;
  return (
    <View style={styles.failure}>
      <SettingsFeedback error={t('common.loadFailed')} retrying={isRetrying} onRetry={() => void reload()} />
    </View>
  );
}

function Separator({ left }: { left: number }) {
  const { colors } = useTheme();
  return <View style={[styles.line, { marginLeft: left, backgroundColor: colors.border }]} />;
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  cards: { paddingHorizontal: 16, paddingTop: 12 },
  first: { paddingVertical: 48 },
  more: { paddingVertical: 16 },
  failure: { paddingHorizontal: 16 },
  line: { height: StyleSheet.hairlineWidth, marginRight: EDGE },
});
