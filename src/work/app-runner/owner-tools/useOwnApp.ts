import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { api } from '@/api/api';
import type { MyApp } from '@/api/endpoints/work/miniApps';
import { isTemporaryFailure } from '@/api/request/apiError';
import { readFailure } from '@/lib/failure';
import { timestampMillis } from '@/lib/timestamps';
import type { AppRunner } from '../appRunner';

const READ_AGAIN_MS = 5000;
/** A new app appears in the list of apps only after some time. */
const SEARCH_AGAIN_MS = 10_000;
const MORE_SEARCHES = 5;

export type OwnApp = {
  readonly app: MyApp | null;
  readonly canEdit: boolean;
  /** Also true while ownership is still unknown, to reserve room for the owner's tools. */
  readonly isOwners: boolean;
  refresh(): Promise<unknown>;
};

type Sought = { givenId: string; isSignedIn: boolean; isInFront: boolean };

/** `app` is null unless the user owns the running app. Reloads the page when the app has changed. */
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
    retryDelay: (_, error) => (isTemporaryFailure(error) ? READ_AGAIN_MS : SEARCH_AGAIN_MS),
  });
  const id = givenId || search.data || '';
  const record = useQuery({
    queryKey: ['running-app', 'record', id],
    queryFn: () => api.getMyApp(id),
    enabled: id !== '' && isSignedIn && isMiniApp && isInFront,
    refetchInterval: READ_AGAIN_MS,
    staleTime: 0,
  });
  // Other errors are temporary, so the last known record stays valid.
  const isGone = [403, 404].includes(readFailure(record.error).status ?? 0);
  // `givenId` comes from a card and may belong to another app than the running one, which would then be
  // shared by mistake.
  const isRunningApp = record.data?.token?.toLowerCase() === token;
  const app = (isRunningApp && !isGone && record.data) || null;

  const changedAt = (record.isFetchedAfterMount && app?.updated_at) || '';
  const known = useRef('');
  useEffect(() => {
    if (!changedAt) return;
    const { load } = runner.state.get();
    // The first record may already be newer than the loaded page.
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
