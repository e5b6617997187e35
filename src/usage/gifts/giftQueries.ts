import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

/** The gifts that an account has sent and received, and what it may give now. */
export const giftsQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['gifts', ownerId],
    queryFn: ({ signal }) => api.getGifts({ ownerId, signal }),
  });

/** The friend of a room, by the name that tells friends apart. */
export const recipientQuery = (ownerId: string, roomId: string) =>
  queryOptions({
    queryKey: ['gifts', ownerId, 'recipient', roomId],
    queryFn: async ({ signal }) => {
      const [{ members }, lists] = await Promise.all([
        api.getRoomMessages(roomId, { ownerId, signal }),
        api.listFriends({ ownerId, signal }),
      ]);
      const other = members?.others?.[0];
      const friend = lists.friends?.find(({ user_id }) => user_id === other?.user_id);
      return (friend ?? other)?.name?.trim() ?? '';
    },
  });
