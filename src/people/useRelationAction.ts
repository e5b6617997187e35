/*
 * Derives a button's label, look and press handler from the relation to one person. The relation
 * starts as the server's value, and a successful request overrides it locally until the server's
 * value changes. A press goes through `run`, which reports failures.
 */
import { useState } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useToast } from '@/ui/notices/useToast';
import { refetchFriendships } from './friendQueries';
import { useAttemptWithToast } from './useAttemptWithToast';
import { useOpenFriendRoom } from './useOpenFriendRoom';

/** 'none', 'outgoing', 'incoming', 'friend' or 'self'. */
type Relation = string | null | undefined;

/** The button beside a person: add as a friend, accept a request, or open the chat. */
export function useRelationAction(userId: string, name: string | null | undefined, serverRelation: Relation) {
  const strings = useCommunityStrings();
  const toast = useToast();
  const openRoom = useOpenFriendRoom();
  const { busy, run } = useAttemptWithToast(strings.failed);
  // `serverRelation` records the value on which `relation` is based. After a request, {
  // serverRelation: 'none', relation: 'outgoing' } stays in force for as long as the server still
  // says 'none'.
  const [current, setCurrent] = useState({ serverRelation, relation: serverRelation });
  // A new value from the server replaces the one set by this button.
  if (current.serverRelation !== serverRelation) setCurrent({ serverRelation, relation: serverRelation });
  const { relation } = current;

  const requestFriendship = async () => {
    const ownerId = session.getUserId();
    const { room_id } = await api.requestFriend(userId);
    if (session.getUserId() !== ownerId) return;
    // A room in the answer means that both are friends now; without one, the request is still
    // waiting.
    setCurrent({ serverRelation, relation: room_id ? 'friend' : 'outgoing' });
    toast.success(room_id ? strings.nowFriends : strings.requestSent);
    void refetchFriendships();
  };

  const isFriend = relation === 'friend';
  const labels = new Map<Relation, string>([
    ['friend', strings.message],
    ['outgoing', strings.sent],
    ['incoming', strings.accept],
  ]);
  // Relations without a label of their own, such as 'none', 'self' or undefined, get
  // `strings.add`.
  return {
    relation,
    busy,
    label: labels.get(relation) ?? strings.add,
    primary: relation === 'incoming' || relation === 'none',
    disabled: relation === 'outgoing',
    onPress: () => void run(isFriend ? () => openRoom({ user_id: userId, name }) : requestFriendship),
  };
}
