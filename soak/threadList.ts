/*
 * Mounts the sidebar's two queries without views and copies their newest data into `shown`, where
 * the soak reads it. Until data arrives, both the threads and the chat counts are empty.
 */
import { useQuery } from '@tanstack/react-query';
import { createElement } from 'react';
import type { ThreadItem } from '@/api/records/threads';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { projectsQuery } from '@/work/library/projectQueries';
import { showWithoutViews } from './showWithoutViews';

// The sidebar, without views. Each app loads this module anew.

export const shown: { threads: readonly ThreadItem[]; chatsIn: ReadonlyMap<string, number> } = {
  threads: [],
  chatsIn: new Map(),
};

function Sidebar() {
  const { data: page } = useQuery(threadsQuery);
  const { data: projects } = useQuery(projectsQuery);
  shown.threads = page?.threads ?? [];
  // Ids become strings so that this map can equal the one the soak builds from the service's
  // answer.
  shown.chatsIn = new Map(projects?.projects?.map(({ id, chat_count }) => [String(id), chat_count ?? 0]));
  return null;
}

/** Returns a function that closes the sidebar. */
export const showThreads = () => showWithoutViews(queryClient, createElement(Sidebar));
