import type { QueryCacheNotifyEvent } from '@tanstack/react-query';
import { persistQueryClientRestore, persistQueryClientSave } from '@tanstack/react-query-persist-client';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { appState } from '@/platform/system/appState';
import { persister } from './persister';
import { shouldPersistQuerySnapshot } from './snapshotChoice';

const WRITE_GAP_MS = 5000;
const MAX_AGE_MS = 86_400_000;
/** To be changed when stored answers change their shape: older snapshots are then not restored. */
const BUSTER = 'paged-message-history-v2';

const snapshot = { queryClient, persister, buster: BUSTER };

/** Brings back the answers of the last run. Without a usable snapshot the cache stays empty. */
export async function restoreSnapshot(): Promise<void> {
  // Whose answers they are has to be known first.
  await session.load();
  const ownerId = session.getUserId();
  await persistQueryClientRestore({ ...snapshot, maxAge: MAX_AGE_MS }).catch(() => {});
  // The purge for the next account may have come before the answers did. Nothing else is in the cache yet.
  if (session.getUserId() !== ownerId) queryClient.clear();
  // The last changes may not have been written: whatever is shown is read anew, however fresh it claims to be.
  await queryClient.invalidateQueries({ refetchType: 'none' });
}

/** At once, for what nobody would find again. */
export const writeSnapshot = () =>
  persistQueryClientSave({
    ...snapshot,
    dehydrateOptions: {
      shouldDehydrateQuery: ({ queryKey, state }) => shouldPersistQuerySnapshot(queryKey, state.data),
      // What was typed while offline, passwords and keys too, must not land in plain storage.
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
 * Writes the snapshot some seconds after a change, and when the app leaves the screen: it may never come back.
 * The persistence library's own subscription would collect the whole cache at every single event.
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
  const leaveCache = queryClient.getQueryCache().subscribe((event) => {
    if (!timer && changesSnapshot(event)) timer = setTimeout(write, WRITE_GAP_MS);
  });
  const leaveApp = appState.subscribe((phase) => {
    if (timer && phase !== 'active') write();
  });

  return () => {
    leaveCache();
    leaveApp();
    if (timer) clearTimeout(timer);
  };
}
