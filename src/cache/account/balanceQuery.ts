import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

/** What the account may still spend: one record for all screens, or they would show different credits. */
export const balanceQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['balance', ownerId],
    queryFn: ({ signal }) => api.getBalance({ ownerId, signal }),
  });
