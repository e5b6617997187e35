import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { api } from '@/api/api';
import type { MyApp } from '@/api/endpoints/work/miniApps';
import { isPassing } from '@/api/request/apiError';
import { readFailure } from '@/lib/failure';
import { timestampMillis } from '@/lib/timestamps';
import type { AppRunner } from '../appRunner';

const READ_AGAIN_MS = 5000;
/** An app that has just been made is listed a little later. */
const SEARCH_AGAIN_MS = 10_000;
const MORE_SEARCHES = 5;

export type OwnApp = {
  readonly app: MyApp | null;
  readonly canEdit: boolean;
  /** Its owner's tools have their place, though they may not be ready. */
  readonly isOwners: boolean;
  refresh(): Promise<unknown>;
};

type Sought = { givenId: string; isSignedIn: boolean; isInFront: boolean };

/** The record of the app that runs, when it is one of the user's. Where it was changed, the page starts over. */
export function useOwnApp(runner: AppRunner, { givenId, isSignedIn, isInFront }: Sought): OwnApp {
  const { app: running, isOwned } = runner.state.use();
  const { token, isMiniApp } = running;
  const search = useQuery({
    queryKey: ['running-app', 'id', token],
    queryFn: async () => {
      const found = (await api.listMyApps()).find((one) => one.token?.toLowerCase() === token);
      if (!found) throw new Error('The app is not listed yet');
      return found.id;
    },
    enabled: !givenId && isOwned === true && token !== '',
    retry: MORE_SEARCHES,
    retryDelay: (_, error) => (isPassing(error) ? READ_AGAIN_MS : SEARCH_AGAIN_MS),
  });
  const id = givenId || search.data || '';
  const record = useQuery({
    queryKey: ['running-app', 'record', id],
    queryFn: () => api.getMyApp(id),
    enabled: id !== '' && isSignedIn && isMiniApp && isInFront,
    refetchInterval: READ_AGAIN_MS,
    staleTime: 0,
  });
  // Whatever else a failed reading says, the app is still there.
  const isGone = [403, 404].includes(readFailure(record.error).status ?? 0);
  // A card may name one app and open another: that one would be shared.
  const isIt = record.data?.token?.toLowerCase() === token;
  const app = (isIt && !isGone && record.data) || null;

  const changedAt = (record.isFetchedAfterMount && app?.updated_at) || '';
  const known = useRef('');
  useEffect(() => {
    if (!changedAt) return;
    const { load } = runner.state.get();
    // A record that came late may be of a newer version than the page.
    const isNewer = known.current
      ? known.current !== changedAt
      : load !== null && timestampMillis(changedAt) > load.at;
    if (isNewer) runner.reload();
    known.current = changedAt;
  }, [runner, changedAt]);

  const canEdit = isOwned === true && app !== null;
  const mayBeOwners = isOwned === null && isSignedIn && id !== '' && isMiniApp;
  return { app, canEdit, isOwners: isOwned === true || mayBeOwners, refresh: record.refetch };
}
