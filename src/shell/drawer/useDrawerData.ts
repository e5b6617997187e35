import { type UseQueryResult, useQuery, useQueryClient } from '@tanstack/react-query';
import { useMemo, useRef } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import type { Project } from '@/api/endpoints/work/projects';
import { balanceQuery } from '@/cache/account/balanceQuery';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { requestMoreThreads } from '@/conversations/threads/threadsWindow';
import { projectsQuery } from '@/work/library/projectQueries';
import { arrangeDrawer } from './arrangeDrawer';
import { useOpenSections } from './openSections';
import { useUnsentTexts } from './unsentTexts';

const THREADS_FRESH_MS = 15_000;
const BALANCE_FRESH_MS = 300_000;
const NEAR_END = 600;
const NO_PROJECTS: readonly Project[] = [];

export function useDrawerData(userId: string) {
  const threads = useQuery({ ...threadsQuery, staleTime: THREADS_FRESH_MS });
  const projectList = useQuery(projectsQuery);
  const { data: balance } = useQuery({ ...balanceQuery(userId), staleTime: BALANCE_FRESH_MS });

  const page = threads.data;
  const projects = projectList.data?.projects ?? NO_PROJECTS;
  const open = useOpenSections();
  return {
    arranged: arrangeDrawer(page, projects, open, useUnsentTexts(userId, page)),
    projects,
    open,
    plan: balance && (balance.subscription_tier ?? 'free').toLowerCase(),
    reading: {
      // Chats and folders appear together, so that the list doesn't jump.
      first: threads.isPending || isStillLoading(projectList),
      failed: threads.isLoadingError,
      hasMore: page?.has_more === true,
      retry() {
        void threads.refetch();
        void projectList.refetch();
      },
    },
    remote: page?.remote,
  };
}

/** True while the first answer is expected. A failed or offline request doesn't hold up the list. */
const isStillLoading = ({ isPending, fetchStatus, failureCount }: UseQueryResult) =>
  isPending && fetchStatus === 'fetching' && failureCount === 0;

export function useThreadPaging(hasMore: boolean) {
  const client = useQueryClient();
  const more = useRef(hasMore);
  more.current = hasMore;

  return useMemo(() => {
    const loadMore = () => {
      if (requestMoreThreads()) void client.invalidateQueries({ queryKey: ['threads'] });
    };
    const readOn = () => {
      if (more.current) loadMore();
    };
    const seen = { offset: 0, visible: 0 };
    const listEvents = {
      onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        seen.offset = nativeEvent.contentOffset.y;
        if (seen.offset + seen.visible >= nativeEvent.contentSize.height - NEAR_END) readOn();
      },
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        seen.visible = nativeEvent.layout.height;
      },
      // If most chats lie in closed folders, the list may be too short to scroll, and `onScroll` is never
      // called.
      onEndReached: readOn,
      onEndReachedThreshold: 1,
    };
    return { loadMore, listEvents, seen };
  }, [client]);
}
