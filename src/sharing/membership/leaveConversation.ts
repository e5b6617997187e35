import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { deleteCachedAiMessages } from '@/cache/messages/messageFiles';
import { noteGuestChat } from '@/conversations/threads/goneChats';
import { membersQueryKey } from './membersQuery';

const isOutAlready = (error: unknown) =>
  error instanceof ApiError && (error.status === 404 || error.status === 403);

/** Leaves somebody else's chat, and takes it off this device. */
export async function leaveConversation(client: QueryClient, conversationId: string, ownId: string) {
  await api.removeConversationMember(conversationId, ownId).catch((error: unknown) => {
    if (!isOutAlready(error)) throw error;
  });
  noteGuestChat(conversationId, false);
  await deleteCachedAiMessages(conversationId).catch(() => {});
  client.removeQueries({ queryKey: ['messages', conversationId] });
  client.removeQueries({ queryKey: membersQueryKey(conversationId) });
  void client.invalidateQueries({ queryKey: ['threads'] });
}
