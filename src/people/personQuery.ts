import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

/** The server answers 404 if the user or this person has blocked the other. */
export const personQuery = (ownerId: string, userId: string) =>
  queryOptions({
    queryKey: ['community', 'person', ownerId, userId],
    queryFn: ({ signal }) => api.communityUser(userId, null, { ownerId, signal }),
  });
