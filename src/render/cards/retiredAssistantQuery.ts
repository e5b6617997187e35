import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

export const retiredAssistantQuery = (assistantId: string) =>
  queryOptions({
    queryKey: ['retired-assistant', assistantId] as const,
    queryFn: () => api.retiredAssistantConversation(assistantId),
  });
