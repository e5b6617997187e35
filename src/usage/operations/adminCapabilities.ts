import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';

const FRESH_MS = 30_000;

/** These rights only decide what is shown: the server checks them again on every call. */
export const adminCapabilitiesQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['admin-usage-capabilities', ownerId],
    queryFn: ({ signal }) => api.getAdminUsageCapabilities(ownerId, signal),
    staleTime: FRESH_MS,
    retry: false,
  });

export const useMayViewUsage = (ownerId: string): boolean =>
  useQuery(adminCapabilitiesQuery(ownerId)).data?.can_view_usage === true;
