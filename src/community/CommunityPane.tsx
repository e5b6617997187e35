import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePullToRefresh } from '@/cache/usePullToRefresh';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { peopleQuery } from '@/people/peopleQuery';
import { UserRow } from '@/people/UserRow';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { UnderlineTabs } from '@/ui/controls/Tabs';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { CardGap } from '@/ui/list/RowGap';
import { CenteredPage } from '@/ui/pages/CenteredPage';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { openCommunityPublish } from './posts/openCommunityPublish';
import { PostList } from './posts/PostList';
import { feedPages, foundPages, personPages } from './posts/postQueries';
import { usePostPages } from './posts/usePostPages';
import { useCommunityStrings } from './texts/communityStrings';
import { useSearchText } from './useSearchText';

type CommunityPaneProps = {
  ownerId: string;
  q: string;
};

export default function CommunityPane({ ownerId, q }: CommunityPaneProps) {
  const strings = useCommunityStrings();
  const column = useColumn();
  const [shownList, setList] = useState<'feed' | 'mine'>('feed');
  const [shownResults, setResults] = useState<'posts' | 'users'>('posts');
  const text = useSearchText(q);
  const isSearching = q.trim() !== '';
  return (
    <View style={styles.fill}>
      {isSearching ? (
        <UnderlineTabs
          value={shownResults}
          onChange={setResults}
          tabs={[
            { key: 'posts', label: strings.tabPosts },
            { key: 'users', label: strings.tabUsers },
          ]}
          style={column}
        />
      ) : (
        <UnderlineTabs
          value={shownList}
          onChange={setList}
          tabs={[
            { key: 'feed', label: strings.tabFeed },
            { key: 'mine', label: strings.tabMine },
          ]}
          style={column}
        />
      )}
      {!isSearching && shownList === 'feed' && <Feed ownerId={ownerId} />}
      {!isSearching && shownList === 'mine' && <OwnPosts ownerId={ownerId} />}
      {isSearching && shownResults === 'posts' && <FoundPosts ownerId={ownerId} text={text} />}
      {isSearching && shownResults === 'users' && <FoundPeople ownerId={ownerId} text={text} />}
    </View>
  );
}

function Feed({ ownerId }: { ownerId: string }) {
  const { emptyFeed, emptyFeedHint } = useCommunityStrings();
  const pages = usePostPages(feedPages(ownerId));
  return <PostList cards pages={pages} empty={<Invitation title={emptyFeed} hint={emptyFeedHint} />} />;
}

function OwnPosts({ ownerId }: { ownerId: string }) {
  const { emptyMine, emptyMineHint } = useCommunityStrings();
  const pages = usePostPages(personPages(ownerId, ownerId));
  return (
    <PostList
      cards
      showAuthor={false}
      pages={pages}
      empty={<Invitation title={emptyMine} hint={emptyMineHint} />}
    />
  );
}

type SearchProps = { ownerId: string; text: string };

function FoundPosts({ ownerId, text }: SearchProps) {
  const { noResults } = useCommunityStrings();
  const pages = usePostPages(foundPages(ownerId, text), text !== '');
  return (
    <PostList
      key={text}
      cards
      pages={pages}
      empty={text ? <EmptyNote text={noResults} /> : <Spinner style={styles.wait} />}
    />
  );
}

function FoundPeople({ ownerId, text }: SearchProps) {
  const { t } = useTranslation();
  const { noUsers } = useCommunityStrings();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  const people = useQuery({ ...peopleQuery(ownerId, text), enabled: text !== '' });
  const { data, isFetching, refetch } = people;
  const isFailed = !data && hasLoadFailed(people);
  const pull = usePullToRefresh(refetch);
  const retry = () => void refetch();
  const emptyContent = isFailed ? (
    <SettingsFeedback error={t('common.loadFailed')} retrying={isFetching} onRetry={retry} />
  ) : (
    <EmptyNote text={noUsers} />
  );
  return (
    <FlatList
      data={data?.users ?? []}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <UserRow user={item} />}
      ItemSeparatorComponent={CardGap}
      ListEmptyComponent={text && (data || isFailed) ? emptyContent : <Spinner style={styles.wait} />}
      refreshControl={<RefreshControl {...pull} />}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dismissOnDrag}
      contentContainerStyle={[styles.people, column, { paddingBottom: bottom + 16 }]}
    />
  );
}

function Invitation({ title, hint }: { title: string; hint: string }) {
  const { publish } = useCommunityStrings();
  return (
    <CenteredPage icon="compass-outline" title={title} text={hint}>
      <PillButton primary label={publish} onPress={() => openCommunityPublish()} />
    </CenteredPage>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  wait: { paddingVertical: 48 },
  people: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 12 },
});
