import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

/** A retired assistant no longer exists. This finds the chat into which the server has moved its messages. */
export const retiredAssistantQuery = (assistantId: string) =>
  queryOptions({
    queryKey: ['retired-assistant', assistantId] as const,
    queryFn: () => api.retiredAssistantConversation(assistantId),
  });
