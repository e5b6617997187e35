import { useNavigation } from 'expo-router';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { openAppSection } from '@/navigation/openRoutes';

type Friend = { user_id: string; name?: string | null; room_id?: string | null };

/** Leads to the room with a friend, which the server makes when the two first talk. */
export function useOpenFriendRoom() {
  const { isFocused } = useNavigation();
  return async ({ user_id, name, room_id }: Friend): Promise<void> => {
    // Taps that come while the room opens, and answers that come after the user went elsewhere, lead nowhere.
    if (!isFocused()) return;
    const ownerId = session.getUserId();
    const rid = room_id || (await api.openDM(user_id, { ownerId })).room_id;
    if (!isFocused() || session.getUserId() !== ownerId) return;
    openAppSection({ pathname: '/(tabs)/room', params: { rid, title: name ?? '' } });
  };
}
