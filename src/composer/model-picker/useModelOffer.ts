import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { useModelKeys } from '@/conversations/model-keys/useModelKeys';
import { chatModelsKey } from '@/conversations/models/chatModels';
import { useCnSite } from '@/conversations/models/mainlandSite';

const HOUR_MS = 3_600_000;

/** Loaded together with the button, so that the sheet is complete when it opens. */
export function useModelOffer() {
  const mainland = useCnSite();
  const menu = chatModelsKey();
  const ownerId = session.getUserId();
  const { data: prices } = useQuery({
    queryKey: ['chat-model-prices', ownerId, mainland, menu],
    queryFn: ({ signal }) => api.getChatModelPrices({ ownerId: ownerId ?? undefined, signal }, menu),
    enabled: ownerId !== null,
    staleTime: HOUR_MS,
    gcTime: 24 * HOUR_MS,
    retry: 1,
  });
  const { items: keys } = useModelKeys();
  return { mainland, prices, keys };
}

export type ModelOffer = ReturnType<typeof useModelOffer>;
