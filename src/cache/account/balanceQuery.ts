import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

/** All screens share this query, so that they show the same credits. */
export const balanceQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['balance', ownerId],
    queryFn: ({ signal }) => api.getBalance({ ownerId, signal }),
  });
