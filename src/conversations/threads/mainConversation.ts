import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

const FRESH_MS = 600_000;

/** The account's permanent main conversation. */
export const mainConversationQuery = queryOptions({
  queryKey: ['main-conversation'],
  queryFn: api.mainConversation,
  staleTime: FRESH_MS,
});
