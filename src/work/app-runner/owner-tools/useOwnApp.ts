import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { api } from '@/api/api';
import type { MyApp } from '@/api/endpoints/work/miniApps';
import { isTemporaryFailure } from '@/api/request/apiError';
import { readFailure } from '@/lib/failure';
import { timestampMillis } from '@/lib/timestamps';
import type { AppRunner } from '../appRunner';

const POLL_MS = 5000;
/** A new app appears in the list of apps only after some time. */
const SEARCH_RETRY_MS = 10_000;
const MAX_SEARCH_RETRIES = 5;

export type OwnApp = {
  readonly app: MyApp | null;
  readonly canEdit: boolean;
  /** Also true while ownership is still unknown, so that the header doesn't change when it is confirmed. */
  readonly showsOwnerTools: boolean;
  refresh(): Promise<unknown>;
};

type UseOwnAppOptions = { appIdFromLink: string; isSignedIn: boolean; isInFront: boolean };

/** `app` is null unless the user owns the running app. Reloads the page when the app has changed. */
export function useOwnApp(
  runner: AppRunner,
  { appIdFromLink, isSignedIn, isInFront }: UseOwnAppOptions,
): OwnApp {
  const { app: runningApp, isOwned } = runner.state.use();
  // `token` is in lower case; tokens in the server's records needn't be.
  const { token, isMiniApp } = runningApp;
  const search = useQuery({
    queryKey: ['running-app', 'id', token],
    queryFn: async () => {
      const found = (await api.listMyApps()).find((app) => app.token?.toLowerCase() === token);
      if (!found) throw new Error('The app is not listed yet');
      return found.id;
    },
    enabled: !appIdFromLink && isOwned === true && token !== '',
    retry: MAX_SEARCH_RETRIES,
    retryDelay: (_, error) => (isTemporaryFailure(error) ? POLL_MS : SEARCH_RETRY_MS),
  });
  const id = appIdFromLink || search.data || '';
  const record = useQuery({
    queryKey: ['running-app', 'record', id],
    queryFn: () => api.getMyApp(id),
    enabled: id !== '' && isSignedIn && isMiniApp && isInFront,
    refetchInterval: POLL_MS,
    staleTime: 0,
  });
  // Other errors are temporary, so the last known record stays valid.
  const isGone = [403, 404].includes(readFailure(record.error).status ?? 0);
  // A link may carry the id of another app than the running one, which would then be shared by mistake.
  const isRunningApp = record.data?.token?.toLowerCase() === token;
  const app = (isRunningApp && !isGone && record.data) || null;

  const updatedAt = (record.isFetchedAfterMount && app?.updated_at) || '';
  const lastUpdatedAt = useRef('');
  useEffect(() => {
    if (!updatedAt) return;
    const { pageLoad } = runner.state.get();
    // The first record may already be newer than the loaded page.
    const isNewer = lastUpdatedAt.current
      ? lastUpdatedAt.current !== updatedAt
      : pageLoad !== null && timestampMillis(updatedAt) > pageLoad.startedAt;
    if (isNewer) runner.reload();
    lastUpdatedAt.current = updatedAt;
  }, [runner, updatedAt]);

  const canEdit = isOwned === true && app !== null;
  const mayBeOwner = isOwned === null && isSignedIn && id !== '' && isMiniApp;
  return { app, canEdit, showsOwnerTools: isOwned === true || mayBeOwner, refresh: record.refetch };
}
