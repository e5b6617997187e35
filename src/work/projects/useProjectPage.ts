import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { api } from '@/api/api';
import { verifyLiveActivity } from '@/conversations/activity/activityStore';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsQuery, threadsRead } from '@/conversations/threads/threadsQuery';
import { readFailure } from '@/lib/failure';
import { hasLoadFailed } from '@/lib/queryStatus';
import { renewProject } from '@/work/library/projectQueries';

const markOfChats = (page: ThreadsPage | undefined, projectId: string) =>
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
  const readAgain = useCallback(
    () => client.invalidateQueries({ queryKey: ['project', projectId] }),
    [client, projectId],
  );
  useFocusEffect(
    useCallback(() => {
      void readAgain();
      verifyLiveActivity();
      // Chats from other devices appear first in the thread list, so a change there refetches the project.
      let known = markOfChats(client.getQueryData(threadsQuery.queryKey), projectId);
      return threadsRead.subscribe((page) => {
        const mark = markOfChats(page, projectId);
        if (mark === known) return;
        known = mark;
        void readAgain();
      });
    }, [client, projectId, readAgain]),
  );
  return {
    project: data,
    gone: readFailure(error).status === 404,
    failed: hasLoadFailed(project),
    reading: isFetching,
    retry: () => void refetch(),
    refresh: () => renewProject(client, projectId),
  };
}
