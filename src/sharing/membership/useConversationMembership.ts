import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import type { Person } from '@/api/records/people';
import type { User } from '@/api/session/user';
import { isGuestChat } from '@/conversations/threads/goneChats';
import { useThread } from '@/conversations/threads/useThread';
import { chatMembership, type MembershipState } from './chatMembership';
import { isGuestRole } from './chatPeople';
import type { ChatRole } from './chatRole';
import { membersQuery } from './membersQuery';

type MembershipOptions = {
  enabled?: boolean;
  /** From the chat's record: null in the user's own chats, undefined while loading. */
  access?: { readonly role?: ChatRole | null; readonly owner?: Person | null } | null;
  me: User | null;
};

/** Sends no request for a chat that only the user is in. */
export function useConversationMembership(
  conversationId: string,
  { enabled = true, access, me }: MembershipOptions,
): MembershipState {
  const id = enabled && conversationId !== 'new' ? conversationId : '';
  const userId = me ? String(me.id) : '';
  const thread = useThread(id);
  const wasGuest = isGuestChat(id);
  const mayHaveOthers =
    !thread ||
    isGuestRole(thread.share_role) ||
    (thread.members?.count ?? 0) > 0 ||
    isGuestRole(access?.role) ||
    wasGuest;
  const { data, isError, refetch } = useQuery({
    ...membersQuery(id, userId),
    enabled: id !== '' && userId !== '' && mayHaveOthers,
  });
  // The list of chats is updated first. If it shows a change, the members are loaded again.
  const threadState = thread && `${id} ${thread.share_role} ${thread.members?.count ?? 0}`;
  const previousThreadState = useRef(threadState);
  useEffect(() => {
    const previous = previousThreadState.current;
    previousThreadState.current = threadState;
    const isSameChat = previous?.startsWith(id);
    if (isSameChat && previous !== threadState && mayHaveOthers) void refetch();
  }, [id, threadState, mayHaveOthers, refetch]);
  return chatMembership(id, {
    access,
    thread,
    wasGuest,
    membersFailed: isError,
    memberList: mayHaveOthers ? data : undefined,
    me: me && { user_id: userId, name: me.name ?? '', avatar: me.avatar ?? undefined },
  });
}
