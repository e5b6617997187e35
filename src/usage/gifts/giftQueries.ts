import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

export const giftsQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['gifts', ownerId],
    queryFn: ({ signal }) => api.getGifts({ ownerId, signal }),
  });

export const recipientQuery = (ownerId: string, roomId: string) =>
  queryOptions({
    queryKey: ['gifts', ownerId, 'recipient', roomId],
    queryFn: async ({ signal }) => {
      const { members } = await api.getRoomMessages(roomId, { ownerId, signal });
      return members?.others?.[0] ?? null;
    },
  });
