import { QueryClient } from '@tanstack/react-query';
import { onCreditUnitChange } from '@/usage/credits/creditUnit';
import { readFailedOnReturn, untilRead } from './failedReads';

const DAY_MS = 86_400_000;

/** How long heavy answers stay in memory once no screen shows them. */
export const SHORT_GC_TIME = 600_000;

const HEAVY_KINDS = [
  'messages',
  'room-messages',
  'search-chats',
  'skills',
  'skill',
  'skills-search',
  'skill-files',
  'connectors',
  'connector',
  'kb-all-files',
  'computer',
  'computer-folder',
  'computer-search',
  'storage-usage',
  'credit-usage-history',
  'memory',
  'project-memory',
  'schedule-runs',
  'app-analytics',
];

/** Answers that are costly for the server and seldom change: coming back to the app doesn't ask again. */
const CALM_KINDS = ['storage-usage', 'projects'];

const CREDIT_KINDS = [
  'payment-balance',
  'balance',
  'payment-packages',
  'credit-usage-history',
  'admin-user-brief',
];

/** The one cache of server answers. The first element of a key names the kind of data. */
export const queryClient = new QueryClient({
  defaultOptions: { queries: { retry: 1, staleTime: 30_000, gcTime: DAY_MS, refetchInterval: untilRead } },
});

for (const kind of new Set([...HEAVY_KINDS, ...CALM_KINDS])) {
  queryClient.setQueryDefaults([kind], {
    ...(HEAVY_KINDS.includes(kind) && { gcTime: SHORT_GC_TIME }),
    ...(CALM_KINDS.includes(kind) && { refetchOnWindowFocus: false }),
  });
}

readFailedOnReturn(queryClient);

// Amounts on screen are in the old unit now; a fetch under way already brings the new one.
onCreditUnitChange(() => {
  queryClient
    .invalidateQueries(
      { predicate: ({ queryKey }) => CREDIT_KINDS.includes(String(queryKey[0])) },
      { cancelRefetch: false },
    )
    .catch(() => {});
});
