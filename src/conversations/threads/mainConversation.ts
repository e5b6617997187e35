import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

const FRESH_MS = 600_000;

export const mainConversationQuery = queryOptions({
  queryKey: ['main-conversation'],
  queryFn: api.mainConversation,
  staleTime: FRESH_MS,
});
