import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

/** The chat that an assistant left behind when it retired. */
export const retiredAssistantQuery = (assistantId: string) =>
  queryOptions({
    queryKey: ['retired-assistant', assistantId] as const,
    queryFn: () => api.retiredAssistantConversation(assistantId),
  });
