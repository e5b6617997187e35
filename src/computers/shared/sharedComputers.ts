import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { MemberComputers } from '@/api/endpoints/people/chatMembers';
import { ApiError } from '@/api/request/apiError';
import { useAuth } from '@/auth/AuthProvider';
import type { Route } from '@/navigation/openRoutes';
import { membersQuery } from '@/sharing/membership/membersQuery';

const FRESH_MS = 3000;

type SharedDevice = NonNullable<MemberComputers['computers']>[number];
export type SharedComputerTarget = { cloud: true } | { cloud: false; device: SharedDevice };

export function useSharedComputers(
  conversationId: string,
  { enabled = true, refetchInterval }: { enabled?: boolean; refetchInterval?: number } = {},
) {
  const ownerId = useAuth().user?.id ?? '';
  return useQuery({
    queryKey: ['member-computers', ownerId, conversationId],
    queryFn: ({ signal }) => api.getMemberComputers(conversationId, { ownerId, signal }),
    enabled: enabled && ownerId !== '' && conversationId !== '',
    staleTime: FRESH_MS,
    // Without an interval of its own, the query uses the client's default, which only repeats failed
    // requests.
    ...(refetchInterval && { refetchInterval }),
    retry: false,
  });
}

/**
 * Adds the owner's name to the title, so that members don't sign in on the owner's computer as if it were
 * their own.
 */
export function useSharedTitle(conversationId: string, title: string): string {
  const userId = useAuth().user?.id ?? '';
  const { data } = useQuery({ ...membersQuery(conversationId, userId), enabled: userId !== '' });
  if (data?.my_role === 'owner' || !data?.owner?.name) return title;
  return `${data.owner.name} · ${title}`;
}

const REFUSED = [403, 404];

/** The server refuses access if nothing is shared any more, or if the user was removed from the chat. */
export const isNoLongerShared = (error: unknown): boolean =>
  error instanceof ApiError && REFUSED.includes(error.status);

export const sharedComputerHref = (conversationId: string, target: SharedComputerTarget): Route =>
  target.cloud
    ? { pathname: '/browser', params: { shared: conversationId } }
    : {
        pathname: '/computer-screen',
        params: {
          shared: conversationId,
          device_id: target.device.device_id,
          name: target.device.name ?? '',
        },
      };
