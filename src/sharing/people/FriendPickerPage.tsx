/*
 * Lets the user pick friends on a page with its own header, and hands the picked ids to the parent
 * when done. The picks live here until then, so going back passes nothing on. Friends who have
 * access already are listed as locked and never count as picked. The parent does the saving and
 * reports through `busy` and `error`.
 */
import { useQuery } from '@tanstack/react-query';
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { friendsQuery } from '@/people/friendQueries';
import { useBackCloses } from '@/platform/screen/layers';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { SearchField } from '@/ui/header/SearchField';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { SheetHeader } from '@/ui/sheets/SheetHeader';
import { PanelGroup } from '../parts/PanelGroup';
import { NoFriends, PanelFailure, PanelLoading } from '../parts/PanelNotes';
import { usePanelTexts } from '../texts/usePanelTexts';
import { FriendLine } from './FriendLine';
import { friendsNamed, friendsToPick, needsSearch } from './friendsToPick';

const LIST_HEIGHT = 440;
/**
 * One shared array serves as the default in both components, so it stays the same object between
 * renders.
 */
const NOBODY: readonly string[] = [];

type FriendPickerPageProps = {
  ownerId: string;
  /** The button stays disabled until a new friend is selected. */
  needsNewFriend: boolean;
  /**
   * Read on the first render only; later changes to this prop don't alter the picks.
   */
  initialIds: readonly string[];
  /** Friends who can't be picked because they have access already; `lockedLabel` says so. */
  lockedIds?: readonly string[];
  lockedLabel?: string;
  busy: boolean;
  error: string;
  footer?: ReactNode;
  onBack: () => void;
  /**
   * Receives the picked ids without the locked ones. The list may be empty if `needsNewFriend` is
   * false.
   */
  onDone: (userIds: readonly string[]) => void;
  onAddFriends: () => void;
};

export function FriendPickerPage(props: FriendPickerPageProps) {
  const { ownerId, needsNewFriend, initialIds, lockedIds = NOBODY, busy, error, onBack, onDone } = props;
  const texts = usePanelTexts();
  const [pickedIds, setPickedIds] = useState(initialIds);
  // Asks the server at each mount even if the cached list still counts as fresh, so that a new
  // friend turns up. A cached list is shown in the meantime.
  const friends = useQuery({ ...friendsQuery(ownerId), refetchOnMount: 'always' });
  useBackCloses(true, onBack);
  // `initialIds` may contain locked friends, who must be neither counted nor handed over: with a
  // and b picked and b locked, only a remains and the button says "(1)".
  const newIds = pickedIds.filter((id) => !lockedIds.includes(id));
  const toggle = (id: string) =>
    setPickedIds(pickedIds.includes(id) ? pickedIds.filter((one) => one !== id) : [...pickedIds, id]);

  // Data is checked first, so a failed refetch doesn't take away a list that is already there. A
  // paused query is one waiting for the network; without data it counts as failed here, as the
  // spinner might otherwise turn for as long as the device is offline.
  return (
    <>
      <View style={styles.head}>
        <SheetHeader
          title={texts.chooseFriends}
          left={{ label: texts.back, icon: 'chevron-back', onPress: onBack }}
          right={{
            label: newIds.length ? `${texts.done} (${newIds.length})` : texts.done,
            strong: true,
            busy,
            disabled: !friends.data || (needsNewFriend && !newIds.length),
            onPress: () => onDone(newIds),
          }}
        />
      </View>
      {friends.data ? (
        <Friends
          {...props}
          friends={friendsToPick(friends.data.friends)}
          pickedIds={pickedIds}
          onToggle={toggle}
        />
      ) : friends.isError || friends.isPaused ? (
        <PanelFailure onRetry={() => void friends.refetch()} />
      ) : (
        <PanelLoading />
      )}
      <ErrorLine text={error} style={styles.error} />
    </>
  );
}

type FriendsProps = Pick<FriendPickerPageProps, 'lockedIds' | 'lockedLabel' | 'footer' | 'onAddFriends'> & {
  friends: ReturnType<typeof friendsToPick>;
  pickedIds: readonly string[];
  onToggle: (userId: string) => void;
};

function Friends(props: FriendsProps) {
  // The default label is an empty string and not null, because FriendLine takes null for unlocked.
  // Locked friends thus stay locked even if the parent gives no label.
  const { friends, pickedIds, lockedIds = NOBODY, lockedLabel = '', footer, onToggle, onAddFriends } = props;
  const texts = usePanelTexts();
  const [search, setSearch] = useState('');
  // Comes after the hooks, which have to run in the same order on each render. The footer is left
  // out in this case, too.
  if (!friends.length) return <NoFriends onAddFriends={onAddFriends} />;

  const isLocked = ({ user_id }: { user_id: string }) => lockedIds.includes(user_id);
  // Locked friends move to the top, and both halves keep their order: a, b, c with c locked
  // becomes c, a, b.
  const sorted = [...friends.filter(isLocked), ...friends.filter((one) => !isLocked(one))];
  const found = friendsNamed(sorted, search);
  return (
    <>
      {needsSearch(friends) && (
        <SearchField header value={search} onChangeText={setSearch} placeholder={texts.search} />
      )}
      <ScrollView
        style={styles.list}
        overScrollMode="never"
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
      >
        {found.length ? (
          <PanelGroup>
            {found.map((friend) => (
              <FriendLine
                key={friend.user_id}
                friend={friend}
                isPicked={pickedIds.includes(friend.user_id)}
                lockedLabel={isLocked(friend) ? lockedLabel : null}
                onToggle={() => onToggle(friend.user_id)}
              />
            ))}
          </PanelGroup>
        ) : (
          <EmptyNote text={texts.noMatch} />
        )}
      </ScrollView>
      {footer && <View style={styles.footer}>{footer}</View>}
    </>
  );
}

/**
 * The negative side margins of the head are as large as the side padding of the card in
 * SharePanel, so inside such a card the header spans the full width.
 */
const styles = StyleSheet.create({
  head: { marginHorizontal: -16, marginTop: -8 },
  list: { flexGrow: 0, flexShrink: 1, maxHeight: LIST_HEIGHT },
  footer: { marginTop: 8 },
  error: { marginTop: 12, marginBottom: 0 },
});
