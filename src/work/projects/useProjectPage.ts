import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { api } from '@/api/api';
import { verifyLiveActivity } from '@/conversations/activity/activityStore';
import { readFailure } from '@/lib/failure';

/** The record of a project, read anew whenever its page comes to the front. */
export function useProjectPage(projectId: string) {
  const client = useQueryClient();
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['project', projectId],
    queryFn: () => api.getProject(projectId),
    enabled: projectId !== '',
  });
  const readAgain = useCallback(
    () => client.invalidateQueries({ queryKey: ['project', projectId] }),
    [client, projectId],
  );
  useFocusEffect(
    useCallback(() => {
      void readAgain();
      verifyLiveActivity();
    }, [readAgain]),
  );
  return {
    project: data,
    /** Deleted, here or on another device. */
    gone: readFailure(error).status === 404,
    failed: error !== null,
    reading: isFetching,
    retry: () => void refetch(),
    /** After a change that the lists show too. */
    async refresh() {
      await readAgain();
      await client.invalidateQueries({ queryKey: ['projects'] });
    },
  };
}
