import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect, useIsFocused } from 'expo-router';
import { useCallback, useMemo } from 'react';
import { api } from '@/api/api';
import { isNotFound } from '@/api/request/apiError';
import { retryInterval } from '@/cache/queryRetries';
import { useConversationFiles } from '@/files/chat-files/useConversationFiles';
import { myAppsQuery } from '@/files/myApps';
import { hasLoadFailed, isStillLoading } from '@/lib/queryStatus';
import { workspaceFilesQuery } from '@/work/library/libraryFiles';
import { useFinishedJobs } from './useFinishedJobs';

const JOBS_POLL_MS = 3000;

const appSavesQuery = queryOptions({ queryKey: ['app-saves'], queryFn: api.listAppSaves });
const workDocsQuery = queryOptions({ queryKey: ['work-docs'], queryFn: api.listWorkDocs });
const genJobsQuery = queryOptions({ queryKey: ['app-gen-jobs'], queryFn: api.listAppGenJobs });
const sharedWithMeQuery = (userId: string) =>
  queryOptions({
    queryKey: ['shared-with-me', userId],
    queryFn: () => api.getSharedWithMe({ ownerId: userId }),
  });

/** `sourceId`: the chat whose files are listed, if only those are. */
export function useWorksData(userId: string, sourceId: string | null) {
  const client = useQueryClient();
  const isFocused = useIsFocused();
  const apps = useQuery(myAppsQuery);
  const jobs = useQuery({
    ...genJobsQuery,
    refetchInterval: (query) =>
      isFocused && query.state.data?.some(({ status }) => status === 'running')
        ? JOBS_POLL_MS
        : retryInterval(query),
  });
  const saves = useQuery(appSavesQuery);
  const shared = useQuery(sharedWithMeQuery(userId));
  const docs = useQuery(workDocsQuery);
  const files = useQuery(workspaceFilesQuery);
  const sourceChat = useConversationFiles(sourceId ?? '');
  useFinishedJobs(jobs.data);

  const refetchAll = useCallback(
    async ({ onlyStale = false } = {}) => {
      const queries = [
        myAppsQuery,
        genJobsQuery,
        appSavesQuery,
        sharedWithMeQuery(userId),
        workDocsQuery,
        workspaceFilesQuery,
      ];
      const reads = queries.map(({ queryKey }) =>
        client.refetchQueries({ queryKey, ...(onlyStale && { stale: true }) }, { cancelRefetch: !onlyStale }),
      );
      await Promise.allSettled(reads);
    },
    [client, userId],
  );
  useFocusEffect(useCallback(() => void refetchAll({ onlyStale: true }), [refetchAll]));

  const sourceFiles = useMemo(
    () => (sourceChat.ok ? new Set(sourceChat.files.flatMap(({ file_id }) => file_id ?? [])) : null),
    [sourceChat.ok, sourceChat.files],
  );
  return {
    apps: apps.data,
    jobs: jobs.data,
    /** Other people's apps that the user has saved. */
    saves: saves.data,
    /** What other people have shared with the user. */
    grants: shared.data?.items,
    /** Adds to `files` when they were last opened. */
    docs: docs.data,
    files: files.data?.files,
    sourceFiles,
    /**
     * True until every query has loaded. The list waits for all of them, so that late works don't push down
     * the first ones.
     */
    isInitialLoading: [jobs, apps, saves, shared, docs, files].some(isStillLoading),
    loading: {
      app: isStillLoading(apps) || isStillLoading(jobs),
      save: isStillLoading(saves),
      grant: isStillLoading(shared),
      doc: isStillLoading(files) || sourceChat.loading,
    },
    failed: {
      app: hasLoadFailed(apps) || hasLoadFailed(jobs),
      save: hasLoadFailed(saves),
      // 404: nothing is shared with the user.
      grant: hasLoadFailed(shared) && !isNotFound(shared.error),
      doc: hasLoadFailed(files),
    },
    refetchAll,
  };
}

export type WorksData = ReturnType<typeof useWorksData>;
