import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { api } from '@/api/api';
import { verifyLiveActivity } from '@/conversations/activity/activityStore';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsLoaded, threadsQuery } from '@/conversations/threads/threadsQuery';
import { readFailure } from '@/lib/failure';
import { hasLoadFailed } from '@/lib/queryStatus';
import { refetchProject } from '@/work/library/projectQueries';

/** Changes when a chat of the project is added, removed or continued. */
const chatsFingerprint = (page: ThreadsPage | undefined, projectId: string) =>
  (page?.threads ?? [])
    .filter(({ project_id }) => project_id === projectId)
    .map(({ id, last_at }) => `${id} ${last_at}`)
    .sort()
    .join();

export function useProjectPage(projectId: string) {
  const client = useQueryClient();
  const project = useQuery({
    queryKey: ['project', projectId],
    queryFn: () => api.getProject(projectId),
    enabled: projectId !== '',
  });
  const { data, error, isFetching, refetch } = project;
  const refetchProjectPage = useCallback(
    () => client.invalidateQueries({ queryKey: ['project', projectId] }),
    [client, projectId],
  );
  useFocusEffect(
    useCallback(() => {
      void refetchProjectPage();
      // The list may still mark chats as replying that no longer are.
      verifyLiveActivity();
      // Chats from other devices appear first in the thread list, so a change there refetches the project.
      let lastFingerprint = chatsFingerprint(client.getQueryData(threadsQuery.queryKey), projectId);
      return threadsLoaded.subscribe((page) => {
        const fingerprint = chatsFingerprint(page, projectId);
        if (fingerprint === lastFingerprint) return;
        lastFingerprint = fingerprint;
        void refetchProjectPage();
      });
    }, [client, projectId, refetchProjectPage]),
  );
  return {
    project: data,
    isGone: readFailure(error).status === 404,
    hasFailed: hasLoadFailed(project),
    isFetching,
    retry: () => void refetch(),
    refresh: () => refetchProject(client, projectId),
  };
}
