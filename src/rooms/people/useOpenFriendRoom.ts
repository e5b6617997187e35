import { router, useNavigation } from 'expo-router';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { asHref, openAppSection, wouldLosePage } from '@/navigation/openRoutes';

type Friend = { user_id: string; name?: string | null; room_id?: string | null };

/** The room with a friend, which the server makes when the two first talk. */
export function useFriendRoom() {
  const { isFocused } = useNavigation();
  return async ({ user_id, room_id }: Friend): Promise<string | null> => {
    // Taps that come while the room opens, and answers that come after the user went elsewhere, lead nowhere.
    if (!isFocused()) return null;
    const ownerId = session.getUserId();
    const rid = room_id || (await api.openDM(user_id, { ownerId })).room_id;
    return isFocused() && session.getUserId() === ownerId ? rid : null;
  };
}

export function useOpenFriendRoom() {
  const roomWith = useFriendRoom();
  return async (friend: Friend): Promise<void> => {
    const rid = await roomWith(friend);
    if (!rid) return;
    const params = { rid, title: friend.name ?? '' };
    if (wouldLosePage()) router.push(asHref({ pathname: '/rooms/[rid]', params }));
    else openAppSection({ pathname: '/(tabs)/room', params });
  };
}
