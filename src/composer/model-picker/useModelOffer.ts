import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { useModelKeys } from '@/conversations/model-keys/useModelKeys';
import { chatModelsKey } from '@/conversations/models/chatModels';
import { useCnSite } from '@/conversations/models/mainlandSite';

const HOUR_MS = 3_600_000;

/**
 * Prices and the user's own model keys. The button that opens the sheet already loads them, so that the sheet is
 * complete when it opens.
 */
export function useModelOffer() {
  const mainland = useCnSite();
  const catalogueKey = chatModelsKey();
  const ownerId = session.getUserId();
  const { data: prices } = useQuery({
    queryKey: ['chat-model-prices', ownerId, mainland, catalogueKey],
    queryFn: ({ signal }) => api.getChatModelPrices({ ownerId: ownerId ?? undefined, signal }, catalogueKey),
    enabled: ownerId !== null,
    staleTime: HOUR_MS,
    gcTime: 24 * HOUR_MS,
    retry: 1,
  });
  const { items: keys } = useModelKeys();
  return { mainland, prices, keys };
}

export type ModelOffer = ReturnType<typeof useModelOffer>;
