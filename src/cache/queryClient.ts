import { QueryClient } from '@tanstack/react-query';
import { onCreditUnitChange } from '@/usage/credits/creditUnit';
import { reuseCachedMessages } from './messages/historyPages';
import { isKind, kindsWithTrait } from './queryKinds';
import { retryInterval, retryOnReconnect } from './queryRetries';

const DAY_MS = 86_400_000;

/** How long large answers stay in memory when no screen shows them. */
export const SHORT_GC_TIME = 600_000;

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: { retry: 1, staleTime: 30_000, gcTime: DAY_MS, refetchInterval: retryInterval },
  },
});

for (const kind of new Set([...kindsWithTrait('large'), ...kindsWithTrait('rarelyChanged')])) {
  queryClient.setQueryDefaults([kind], {
    ...(isKind(kind, 'large') && { gcTime: SHORT_GC_TIME }),
    ...(isKind(kind, 'rarelyChanged') && { refetchOnWindowFocus: false }),
    ...(kind === 'messages' && { structuralSharing: reuseCachedMessages }),
  });
}

retryOnReconnect(queryClient);

// Loads amounts again, because the cached ones are in the old unit. Running requests already return the new
// unit.
onCreditUnitChange(() => {
  queryClient
    .invalidateQueries(
      { predicate: ({ queryKey }) => isKind(queryKey[0], 'credits') },
      { cancelRefetch: false },
    )
    .catch(() => {});
});
