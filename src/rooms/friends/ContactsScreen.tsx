import { useQuery } from '@tanstack/react-query';
import { useFocusEffect, useIsFocused, useLocalSearchParams, useNavigation } from 'expo-router';
import { type ComponentProps, useCallback, useEffect, useState } from 'react';
import { Freeze } from 'react-freeze';
import { StyleSheet, View } from 'react-native';
import { mainlandNetwork } from '@/api/origins/networkHints';
import { SignedInPage } from '@/auth/SignedInPage';
import { queryClient } from '@/cache/queryClient';
import CommunityPane from '@/community/CommunityPane';
import { openCommunityPublish } from '@/community/posts/openCommunityPublish';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { oneOf } from '@/lib/readers';
import { friendsQuery, pollWhileVisible } from '@/people/friendQueries';
import { isSharedThread } from '@/sharing/membership/chatPeople';
import { UnderlineTabs } from '@/ui/controls/Tabs';
import { CountBadge } from '@/ui/controls/UnreadBadge';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { IconButton } from '@/ui/header/IconButton';
import { PageHeading } from '@/ui/header/PageHeading';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { ListPageSearchField } from '@/ui/header/SearchField';
import { useColumn } from '@/ui/layout/contentColumn';
import { ListPage } from '@/ui/pages/ListPage';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { screenReaderOnly } from '@/ui/text/ScreenReaderText';
import { CONTACTS_COPY } from './contactsCopy';
import { FriendsList } from './FriendsList';
import { TeamChats } from './TeamChats';

const contactsTab = oneOf('friends', 'team', 'community');

export const FriendsTab = () => <ContactsScreen inDrawer />;

export const ContactsScreen = ({ inDrawer = false }: { inDrawer?: boolean }) => (
  <SignedInPage>{({ id }) => <OwnedContacts key={id} ownerId={id} inDrawer={inDrawer} />}</SignedInPage>
);

/** A link can choose the tab with the `tab` parameter, which is then cleared. */
function useContactsTab() {
  const { setParams } = useNavigation<{ setParams(changes: { tab: string }): void }>();
  const tabFromLink = contactsTab(useLocalSearchParams().tab);
  const [chosenTab, chooseTab] = useState(tabFromLink ?? 'friends');
  useEffect(() => {
    if (!tabFromLink) return;
    chooseTab(tabFromLink);
    setParams({ tab: '' });
  }, [tabFromLink, setParams]);
  // Team chats aren't offered in the mainland.
  const hasTeam = !mainlandNetwork();
  const tab = tabFromLink ?? chosenTab;
  return { tab: tab === 'team' && !hasTeam ? 'friends' : tab, hasTeam, choose: chooseTab };
}

function OwnedContacts({ ownerId, inDrawer }: { ownerId: string; inDrawer: boolean }) {
  const { t } = useTranslation();
  const copy = useCopy(CONTACTS_COPY);
  const column = useColumn();
  const community = useCommunityStrings();
  const { tab, hasTeam, choose } = useContactsTab();
  const inCommunity = tab === 'community';
  const [search, setSearch] = useState('');
  const isInFront = useIsFocused();
  const friends = useQuery({ ...friendsQuery(ownerId), ...(isInFront && pollWhileVisible) });
  const threads = useQuery(threadsQuery);
  const threadList = threads.data?.threads ?? [];
  const roomCount = threadList.filter(({ kind }) => kind === 'room').length;
  // Friendships can change at any time, so the list is read again on each visit, and when a new room shows
  // that a request was accepted.
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: reloads when the number of rooms changes
    useCallback(
      () => void queryClient.invalidateQueries({ queryKey: ['friends', ownerId] }),
      [ownerId, roomCount],
    ),
  );

  const teamUnread = threadList.filter(isSharedThread).reduce((sum, { unread }) => sum + (unread ?? 0), 0);
  const tabs = [
    {
      key: 'friends' as const,
      label: copy.tabFriends,
      badge: <CountBadge count={friends.data?.incoming?.length} />,
    },
    ...(hasTeam
      ? [{ key: 'team' as const, label: copy.tabTeam, badge: <CountBadge count={teamUnread} /> }]
      : []),
    { key: 'community' as const, label: community.title },
  ];
  const placeholders = { friends: copy.search, team: copy.searchTeam, community: community.search };
  const shownQuery = tab === 'team' ? threads : friends;
  // Stays true during a retry, so that the error doesn't flicker.
  const hasFailed = !shownQuery.data && (shownQuery.errorUpdateCount > 0 || shownQuery.isPaused);
  return (
    <ListPage>
      <ScreenHeader
        showBack={!inDrawer}
        divider={false}
        left={<DrawerButton />}
        search={
          <>
            <PageHeading style={screenReaderOnly}>{t('tabs.friends')}</PageHeading>
            <ListPageSearchField value={search} onChangeText={setSearch} placeholder={placeholders[tab]} />
          </>
        }
        right={
          inCommunity && (
            <IconButton name="add" label={community.publish} onPress={() => openCommunityPublish()} />
          )
        }
      />
      <UnderlineTabs tabs={tabs} value={tab} onChange={choose} style={column} />
      {!inCommunity && (
        <View style={[styles.feedback, column]}>
          <SettingsFeedback
            error={hasFailed ? t('common.loadFailed') : undefined}
            loading={!shownQuery.data}
            retrying={shownQuery.isFetching}
            onRetry={() => void shownQuery.refetch()}
          />
        </View>
      )}
      {tab === 'team' && <TeamChats ownerId={ownerId} search={search} />}
      {tab === 'friends' && (
        <FriendsList ownerId={ownerId} search={search} onBrowse={() => choose('community')} />
      )}
      <Community isShown={inCommunity} ownerId={ownerId} q={search} />
    </ListPage>
  );
}

type CommunityProps = ComponentProps<typeof CommunityPane> & { isShown: boolean };

/** Stays mounted behind the other tabs, so that the list keeps its position. */
function Community({ isShown, ...pane }: CommunityProps) {
  const [wasShown, setWasShown] = useState(isShown);
  if (isShown && !wasShown) setWasShown(true);
  if (!wasShown) return null;
  return (
    <Freeze freeze={!isShown}>
      <CommunityPane {...pane} />
    </Freeze>
  );
}

const styles = StyleSheet.create({ feedback: { paddingHorizontal: 32 } });
