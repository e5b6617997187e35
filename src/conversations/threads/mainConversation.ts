import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

const FRESH_MS = 600_000;

/** The chat with the app's own assistant, which every account has. */
export const mainConversationQuery = queryOptions({
  queryKey: ['main-conversation'],
  queryFn: api.mainConversation,
  staleTime: FRESH_MS,
});
