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
const NEAR_END_POINTS = 600;
const NO_PROJECTS: readonly Project[] = [];

export function useDrawerData(userId: string) {
  const threads = useQuery({ ...threadsQuery, staleTime: THREADS_FRESH_MS });
  const projectList = useQuery(projectsQuery);
  const { data: balance } = useQuery({ ...balanceQuery(userId), staleTime: BALANCE_FRESH_MS });

  const page = threads.data;
  const projects = projectList.data?.projects ?? NO_PROJECTS;
  const openSections = useOpenSections();
  return {
    arranged: arrangeDrawer(page, projects, openSections, useUnsentTexts(userId, page)),
    projects,
    openSections,
    plan: balance && (balance.subscription_tier ?? 'free').toLowerCase(),
    loading: {
      // Chats and folders appear together, so that the list doesn't jump.
      isFirstLoad: threads.isPending || isOnFirstAttempt(projectList),
      failed: threads.isLoadingError,
      hasMore: page?.has_more === true,
      retry() {
        void threads.refetch();
        void projectList.refetch();
      },
    },
    remoteHistory: page?.remote,
  };
}

/** A query that has failed once or is offline doesn't hold up the list. */
const isOnFirstAttempt = ({ isPending, fetchStatus, failureCount }: UseQueryResult) =>
  isPending && fetchStatus === 'fetching' && failureCount === 0;

export function useThreadPaging(hasMore: boolean) {
  const client = useQueryClient();
  const latestHasMore = useRef(hasMore);
  latestHasMore.current = hasMore;

  return useMemo(() => {
    const loadMore = () => {
      if (requestMoreThreads()) void client.invalidateQueries({ queryKey: ['threads'] });
    };
    const loadMoreIfAny = () => {
      if (latestHasMore.current) loadMore();
    };
    const viewport = { offset: 0, height: 0 };
    const listEvents = {
      onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        viewport.offset = nativeEvent.contentOffset.y;
        if (viewport.offset + viewport.height >= nativeEvent.contentSize.height - NEAR_END_POINTS)
          loadMoreIfAny();
      },
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        viewport.height = nativeEvent.layout.height;
      },
      // If most chats lie in closed folders, the list may be too short to scroll, and `onScroll` is never
      // called.
      onEndReached: loadMoreIfAny,
      onEndReachedThreshold: 1,
    };
    return { loadMore, listEvents, viewport };
  }, [client]);
}
