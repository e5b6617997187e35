import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { isGuestThread, isSharedThread } from '@/sharing/membership/chatPeople';
import { announceMembersChanged } from '@/sharing/membership/membersQuery';

/** The list names only a few people of a chat. */
const mayHold = ({ members }: ThreadItem, userId: string) => {
  const named = members?.preview ?? [];
  return named.some(({ user_id }) => user_id === userId) || (members?.count ?? 0) > named.length;
};

/** Whoever is blocked, or no friend any more, doesn't go on reading the user's chats. Mostly the server has seen to it. */
export async function removeFromOwnChats(client: QueryClient, userId: string): Promise<void> {
  const ownerId = session.getUserId();
  const threads = client.getQueryData(threadsQuery.queryKey)?.threads ?? [];
  const chats = threads.filter(
    (thread) => isSharedThread(thread) && !isGuestThread(thread) && mayHold(thread, userId),
  );
  await Promise.allSettled(
    chats.map(async ({ id }) => {
      await api.removeConversationMember(String(id), userId, { ownerId });
      announceMembersChanged(client, String(id));
    }),
  );
}
