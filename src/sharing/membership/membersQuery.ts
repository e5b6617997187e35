import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

const FRESH_MS = 15_000;

/** Matches the answers for all accounts. */
export const membersQueryKey = (conversationId: string) => ['conversation-members', conversationId] as const;

/** The answer depends on the user, so the key contains `ownId`. */
export const membersQuery = (conversationId: string, ownId: string) =>
  queryOptions({
    queryKey: [...membersQueryKey(conversationId), ownId],
    queryFn: ({ signal }) => api.getConversationMembers(conversationId, { signal, ownerId: ownId }),
    staleTime: FRESH_MS,
    retry: false,
  });

/** Call this after a change of members or roles. */
export function announceMembersChanged(client: QueryClient, conversationId: string) {
  void client.invalidateQueries({ queryKey: membersQueryKey(conversationId) });
  void client.invalidateQueries({ queryKey: ['threads'] });
}
