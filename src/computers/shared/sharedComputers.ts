import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { MemberComputers } from '@/api/endpoints/people/chatMembers';
import { ApiError } from '@/api/request/apiError';
import { useAuth } from '@/auth/AuthProvider';
import type { Route } from '@/navigation/openRoutes';
import { membersQuery } from '@/sharing/membership/membersQuery';

export type { MemberComputers } from '@/api/endpoints/people/chatMembers';

const FRESH_MS = 3000;

type SharedDevice = NonNullable<MemberComputers['computers']>[number];
/** A computer that a chat's owner lends its members: the cloud one, or a linked one. */
export type SharedComputerTarget = { cloud: true } | { cloud: false; device: SharedDevice };

/** What the owner of a chat lends its members. */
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
    // Without one, what failed is read again by itself.
    ...(refetchInterval && { refetchInterval }),
    retry: false,
  });
}

/** What is lent is named after its owner: nobody shall sign in there as on a computer of their own. */
export function useLentTitle(conversationId: string, title: string): string {
  const ownId = useAuth().user?.id ?? '';
  const { data } = useQuery({ ...membersQuery(conversationId, ownId), enabled: ownId !== '' });
  const lender = data?.my_role === 'owner' ? null : data?.owner;
  return lender?.name ? `${lender.name} · ${title}` : title;
}

const REFUSED = [403, 404];

/** Whether the chat has none left for the user, who may have been taken out of it. */
export const isSharedNoMore = (error: unknown): boolean =>
  error instanceof ApiError && REFUSED.includes(error.status);

export const sharedComputerHref = (shared: string, target: SharedComputerTarget): Route =>
  target.cloud
    ? { pathname: '/browser', params: { shared } }
    : {
        pathname: '/computer-screen',
        params: { shared, device_id: target.device.device_id, name: target.device.name ?? '' },
      };
