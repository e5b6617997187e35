import { useState } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useToast } from '@/ui/toast/ToastProvider';
import { friendshipsChanged } from './friendQueries';
import { useAttemptWithToast } from './useAttemptWithToast';
import { useOpenFriendRoom } from './useOpenFriendRoom';

/** 'none', 'outgoing', 'incoming', 'friend' or 'self'. */
type Relation = string | null | undefined;

export function useRelationAction(userId: string, name: string | null | undefined, given: Relation) {
  const strings = useCommunityStrings();
  const toast = useToast();
  const openRoom = useOpenFriendRoom();
  const { busy, run } = useAttemptWithToast(strings.failed);
  const [known, setKnown] = useState({ given, relation: given });
  // A new value from the server replaces the one set by this button.
  if (known.given !== given) setKnown({ given, relation: given });
  const { relation } = known;

  const befriend = async () => {
    const ownerId = session.getUserId();
    const { room_id } = await api.requestFriend(userId);
    if (session.getUserId() !== ownerId) return;
    setKnown({ given, relation: room_id ? 'friend' : 'outgoing' });
    toast.success(room_id ? strings.nowFriends : strings.requestSent);
    void friendshipsChanged();
  };

  const isFriend = relation === 'friend';
  const labels = new Map<Relation, string>([
    ['friend', strings.message],
    ['outgoing', strings.sent],
    ['incoming', strings.accept],
  ]);
  return {
    relation,
    busy,
    label: labels.get(relation) ?? strings.add,
    primary: relation === 'incoming' || relation === 'none',
    disabled: relation === 'outgoing',
    onPress: () => void run(isFriend ? () => openRoom({ user_id: userId, name }) : befriend),
  };
}
