import type { Query, QueryCacheNotifyEvent } from '@tanstack/react-query';
import { persistQueryClientRestore, persistQueryClientSave } from '@tanstack/react-query-persist-client';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { appState } from '@/platform/system/appState';
import { persister } from './persister';
import { shouldPersistQuerySnapshot } from './snapshotChoice';

// The snapshot is a copy of the query cache on the device, so that screens have content right after a start.

const WRITE_DELAY_MS = 5000;
const MAX_AGE_MS = 86_400_000;
/** Daily use keeps the snapshot young, and each start would read all chats and projects ever opened. */
const MAX_VISIT_AGE_MS = 7 * 86_400_000;
/** Change this when the structure of stored answers changes: older snapshots are then ignored. */
const BUSTER = 'paged-message-history-v2';

const snapshot = { queryClient, persister, buster: BUSTER };

export async function restoreSnapshot(): Promise<void> {
  // Each account has its own snapshot.
  await session.load();
  const ownerId = session.getUserId();
  await persistQueryClientRestore({ ...snapshot, maxAge: MAX_AGE_MS }).catch(() => {});
  // If the account changed while the snapshot was loading, its answers belong to somebody else.
  if (session.getUserId() !== ownerId) queryClient.clear();
  // The snapshot may be older than its timestamps say, so everything is loaded again when a screen shows it.
  await queryClient.invalidateQueries({ refetchType: 'none' });
}

const wasVisitedLongAgo = ({ queryKey: [kind], state }: Query) =>
  (kind === 'bot-conversation' || kind === 'project') && state.dataUpdatedAt < Date.now() - MAX_VISIT_AGE_MS;

export const writeSnapshot = () =>
  persistQueryClientSave({
    ...snapshot,
    dehydrateOptions: {
      shouldDehydrateQuery: (query) =>
        shouldPersistQuerySnapshot(query.queryKey, query.state.data) && !wasVisitedLongAgo(query),
      // Pending mutations can contain passwords and keys, which must not be stored unencrypted.
      shouldDehydrateMutation: () => false,
    },
  });

function changesSnapshot(event: QueryCacheNotifyEvent): boolean {
  const { queryKey, state } = event.query;
  if (!shouldPersistQuerySnapshot(queryKey, state.data)) return false;
  if (event.type !== 'updated') return event.type === 'added' || event.type === 'removed';
  return ['success', 'setState', 'invalidate'].includes(event.action.type);
}

/**
 * Writes the snapshot some seconds after a change, and when the app goes to the background, where Android may
 * end it. React Query's own subscription would copy the whole cache at every event.
 */
export function keepSnapshot(): () => void {
  let timer: ReturnType<typeof setTimeout> | null = null;

  const write = () => {
    if (timer) clearTimeout(timer);
    timer = null;
    writeSnapshot().catch(() => {
      // The next change tries again.
    });
  };
  const unsubscribeCache = queryClient.getQueryCache().subscribe((event) => {
    if (!timer && changesSnapshot(event)) timer = setTimeout(write, WRITE_DELAY_MS);
  });
  const unsubscribeApp = appState.subscribe((phase) => {
    if (timer && phase !== 'active') write();
  });

  return () => {
    unsubscribeCache();
    unsubscribeApp();
    if (timer) clearTimeout(timer);
  };
}
