import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

const FRESH_MS = 15_000;

/** Covers what every account of this device has read. */
export const membersQueryKey = (conversationId: string) => ['conversation-members', conversationId] as const;

/** The people of a chat, as one user may see them. */
export const membersQuery = (conversationId: string, ownId: string) =>
  queryOptions({
    queryKey: [...membersQueryKey(conversationId), ownId],
    queryFn: ({ signal }) => api.getConversationMembers(conversationId, { signal, ownerId: ownId }),
    staleTime: FRESH_MS,
    retry: false,
  });

/** After a change of who is in a chat, or of what they may do. */
export function announceMembersChanged(client: QueryClient, conversationId: string) {
  void client.invalidateQueries({ queryKey: membersQueryKey(conversationId) });
  void client.invalidateQueries({ queryKey: ['threads'] });
}
