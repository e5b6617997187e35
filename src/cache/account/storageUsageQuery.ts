import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

export const storageUsageQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['storage-usage', ownerId],
    queryFn: ({ signal }) => api.getStorageUsage({ ownerId, signal }),
  });
