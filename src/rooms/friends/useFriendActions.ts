/*
 * Provides the actions on a friend, together with the state that shows which of them is running.
 * Changes to a friendship wait for each other in a queue, while opening a chat goes past it. The
 * two have separate attempts, so opening a chat doesn't make `isActing` true.
 */
import { useState } from 'react';
import { api } from '@/api/api';
import type { Friend } from '@/api/endpoints/people/friends';
import { useCopy } from '@/i18n/useCopy';
import { createQueue } from '@/lib/queue';
import { refetchFriendships } from '@/people/friendQueries';
import { useAttemptWithToast } from '@/people/useAttemptWithToast';
import { useOpenFriendRoom } from '@/people/useOpenFriendRoom';
import { CONTACTS_COPY } from './contactsCopy';

export function useFriendActions(ownerId: string) {
  const { failed } = useCopy(CONTACTS_COPY);
  const openRoom = useOpenFriendRoom();
  const friendshipCalls = useAttemptWithToast(failed);
  const roomOpenings = useAttemptWithToast(failed);
  const [openingId, setOpeningId] = useState('');
  // React calls `createQueue` once for the mounted hook. A queue made on each render would know
  // nothing of calls that are still running.
  const [runInTurn] = useState(createQueue);

  /** The server has one call for ignoring a request and for removing a friend. */
  const actOnFriend = ({ friendship_id }: Friend, action: 'accept' | 'ignore' | 'remove') =>
    runInTurn(() =>
      friendshipCalls.run(async () => {
        const call = action === 'accept' ? api.acceptFriend : api.removeFriend;
        // The refetch after it is awaited as well, so the attempt lasts until the lists are up to
        // date.
        await call(friendship_id, { ownerId });
        await refetchFriendships();
      }),
    );
  const openChat = (friend: Friend) =>
    roomOpenings.run(() => {
      // Set before the room is opened, so that the right row can show the wait. It isn't cleared
      // afterwards; the returned `openingId` is '' when no opening is busy.
      setOpeningId(friend.user_id);
      return openRoom(friend);
    });
  return {
    actOnFriend,
    openChat,
    isActing: friendshipCalls.busy,
    openingId: roomOpenings.busy ? openingId : '',
  };
}

export type FriendActions = ReturnType<typeof useFriendActions>;
