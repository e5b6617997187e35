/*
 * Reads a paged list of posts and reduces the query's state to what a list view needs. The pages
 * are merged into one list without duplicates, and further pages are requested through
 * useNextPage.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { CommunityFeedPage, CommunityPost } from '@/api/endpoints/people/community';
import { isNotFound } from '@/api/request/apiError';
import { useNextPage } from '@/cache/useNextPage';
import type { PostPagesQuery } from './postQueries';

/** New posts shift the pages while they load, so a post can appear on two of them. */
export function postsOf(pages: readonly CommunityFeedPage[]): CommunityPost[] {
  // A Map keeps the order of insertion, so a repeated post stays where it came first.
  const posts = new Map<string, CommunityPost>();
  for (const post of pages.flatMap((page) => page.posts ?? []))
    if (!posts.has(post.id)) posts.set(post.id, post);
  return [...posts.values()];
}

const MAX_RETRIES = 2;
/**
 * The count is 0 at the first failure, so a request is tried three times at most. A missing page
 * is not asked for again.
 */
export const retryUnlessGone = (failures: number, error: Error) =>
  !isNotFound(error) && failures < MAX_RETRIES;

export function usePostPages(query: PostPagesQuery, enabled = true) {
  const { data, error, ...pages } = useInfiniteQuery({
    ...query,
    enabled,
    retry: retryUnlessGone,
  });
  const posts = useMemo(() => postsOf(data?.pages ?? []), [data]);
  // A paused query is waiting for the network. It counts as failed, so that the list doesn't seem
  // to load forever.
  const isFailed = pages.isError || pages.isPaused;
  const loadMore = useNextPage({
    count: data?.pages.length ?? 0,
    mayRead: pages.hasNextPage && !pages.isFetching && !isFailed,
    read: pages.fetchNextPage,
  });
  // isLoading and isFailed concern the first load only: once there is data, a later failure leaves
  // the posts on screen and just stops further reading.
  return {
    posts,
    /** The author, in the list of one person's posts. */
    person: data?.pages[0]?.user,
    isGone: isNotFound(error),
    isLoading: enabled && !data && !isFailed,
    isFailed: !data && isFailed,
    isRetrying: pages.isFetching,
    isLoadingMore: pages.isFetchingNextPage,
    loadMore,
    reload: () => pages.refetch(),
  };
}

export type PostPages = ReturnType<typeof usePostPages>;
