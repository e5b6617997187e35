import { useNavigation } from 'expo-router';
import { session } from '@/api/session/session';
import { openAppSection, pushPage, wouldLosePage } from '@/navigation/openRoutes';
import { friendRoom } from './friendRoom';

type Friend = { user_id: string; name?: string | null; room_id?: string | null };

export function useFriendRoom() {
  const { isFocused } = useNavigation();
  return async (friend: Friend): Promise<string | null> => {
    // Ignores taps while another page is opening.
    if (!isFocused()) return null;
    const ownerId = session.getUserId();
    const rid = await friendRoom(friend, ownerId);
    return isFocused() && session.getUserId() === ownerId ? rid : null;
  };
}

export function useOpenFriendRoom() {
  const roomWith = useFriendRoom();
  return async (friend: Friend): Promise<void> => {
    const rid = await roomWith(friend);
    if (!rid) return;
    const params = { rid, title: friend.name ?? '' };
    if (wouldLosePage()) pushPage({ pathname: '/rooms/[rid]', params });
    else openAppSection({ pathname: '/(tabs)/room', params });
  };
}
