/*
 * Looks up the room shared with a friend and opens it. `useFriendRoomId` guards the lookup and
 * yields null if the page loses focus or another user signs in meanwhile; `useOpenFriendRoom` then
 * does nothing, without telling the user.
 */
import { useNavigation } from 'expo-router';
import { session } from '@/api/session/session';
import { openAppSection, pushPage, wouldRemoveCurrentPage } from '@/navigation/openRoutes';
import { friendRoomId } from './friendRoomId';

type Friend = { user_id: string; name?: string | null; room_id?: string | null };

/** The returned function resolves to null if the user has left the page meanwhile. */
export function useFriendRoomId() {
  const { isFocused } = useNavigation();
  return async (friend: Friend): Promise<string | null> => {
    // Ignores taps while another page is opening.
    if (!isFocused()) return null;
    const ownerId = session.getUserId();
    const roomId = await friendRoomId(friend, ownerId);
    // Focus and user are compared again because either can change during the await, and the room
    // was looked up for `ownerId`.
    return isFocused() && session.getUserId() === ownerId ? roomId : null;
  };
}

export function useOpenFriendRoom() {
  const findRoomId = useFriendRoomId();
  return async (friend: Friend): Promise<void> => {
    const roomId = await findRoomId(friend);
    if (!roomId) return;
    const params = { rid: roomId, title: friend.name ?? '' };
    if (wouldRemoveCurrentPage()) pushPage({ pathname: '/rooms/[rid]', params });
    else openAppSection({ pathname: '/(tabs)/room', params });
  };
}
