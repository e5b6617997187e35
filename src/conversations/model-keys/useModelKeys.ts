import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ModelKey } from '@/api/endpoints/account/modelKeys';
import { session } from '@/api/session/session';
import { useCnSite } from '@/conversations/models/mainlandSite';

export type { ModelKey };

const FRESH_MS = 600_000;
const NO_KEYS: readonly ModelKey[] = [];

export const modelKeysQueryKey = (ownerId: string) => ['model-keys', ownerId] as const;

/** The keys of the user's own for other providers' models. The mainland site never offers them. */
export function useModelKeys() {
  const mainland = useCnSite();
  const ownerId = session.getUserId() ?? '';
  const offered = ownerId !== '' && !mainland;
  const query = useQuery({
    queryKey: modelKeysQueryKey(ownerId),
    queryFn: ({ signal }) => api.listModelKeys({ ownerId, signal }),
    enabled: offered,
    staleTime: FRESH_MS,
    retry: 1,
  });
  const enabled = offered && query.data?.enabled === true;
  return { offered, enabled, items: (enabled && query.data?.items) || NO_KEYS, query };
}
