import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

export const balanceQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['balance', ownerId],
    queryFn: ({ signal }) => api.getBalance({ ownerId, signal }),
  });
