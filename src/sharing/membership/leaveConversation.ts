/*
 * Takes the user out of a chat on the server first and cleans up locally afterwards, so a failed
 * request leaves the local state as it was.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { forgetConversation } from '@/conversations/messages/forgetConversation';
import { noteGuestChat } from '@/conversations/threads/goneChats';

/**
 * These answers count as success, so a repeated attempt still reaches the local cleanup.
 */
const hasAlreadyLeft = (error: unknown) =>
  error instanceof ApiError && (error.status === 404 || error.status === 403);

export async function leaveConversation(client: QueryClient, conversationId: string, userId: string) {
  await api.removeConversationMember(conversationId, userId).catch((error: unknown) => {
    if (!hasAlreadyLeft(error)) throw error;
  });
  noteGuestChat(conversationId, false);
  await forgetConversation(client, conversationId);
  void client.invalidateQueries({ queryKey: ['threads'] });
}
