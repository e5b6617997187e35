/*
 * Feeds the skill picker from two queries, a paged category and a debounced search, of which at
 * most one is in use. A non-empty search text turns the category off, but a search needs two
 * letters. The results of both are reduced to `answers` and a few flags, so the caller needn't
 * know which query is running.
 */
import { keepPreviousData, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { api } from '@/api/api';
import { useNextPage } from '@/cache/useNextPage';
import { useDebounced } from '@/lib/useDebounced';
import type { SkillAnswers } from '@/skills/pickerLists';
import { skillSearchQuery } from '@/skills/skillQueries';

const PAGE_SIZE = 60;
const STALE_AFTER_MS = 60_000;
const CACHE_MS = 300_000;
const SEARCH_DELAY_MS = 250;
/** Single letters are only searched in the user's own list. */
const MIN_SEARCH_LENGTH = 2;

type SkillListsInput = {
  enabled: boolean;
  ownerId: string;
  /** "" for none. */
  category: string;
  search: string;
};

/** Loads the skills of a category page by page, or searches for `search`. */
export function useSkillLists({ enabled, ownerId, category, search }: SkillListsInput) {
  const text = search.trim();
  const showsCategory = enabled && category !== '' && text === '';
  const pages = useInfiniteQuery({
    queryKey: ['skills-category', ownerId, category],
    queryFn: ({ pageParam, signal }) =>
      api.listSkills({ category, limit: PAGE_SIZE, offset: pageParam }, { ownerId, signal }),
    initialPageParam: 0,
    // The next offset is the number of skills loaded so far: after two pages of 60 it is 120. An
    // empty page ends the list even if `has_more` is set, as the same offset would be requested
    // again.
    getNextPageParam: (last, all) =>
      last.has_more && last.skills?.length
        ? all.reduce((count, { skills }) => count + (skills?.length ?? 0), 0)
        : undefined,
    enabled: showsCategory,
    staleTime: STALE_AFTER_MS,
    gcTime: CACHE_MS,
  });

  // After an error, pages are no longer read on their own; `retry` continues.
  const loadMore = useNextPage({
    count: pages.data?.pages.length ?? 0,
    mayRead: showsCategory && pages.hasNextPage && !pages.isFetching && !pages.isError,
    read: pages.fetchNextPage,
  });

  const isSearchEnabled = enabled && text.length >= MIN_SEARCH_LENGTH;
  const debouncedText = useDebounced(text, SEARCH_DELAY_MS);
  const isSettled = debouncedText === text;
  // Both texts must be long enough, since the debounced one lags behind. The previous results stay
  // as placeholder until the new ones arrive.
  const searchQuery = useQuery({
    ...skillSearchQuery(ownerId, debouncedText),
    enabled: isSearchEnabled && debouncedText.length >= MIN_SEARCH_LENGTH,
    placeholderData: keepPreviousData,
  });
  const { data: pageData } = pages;
  const { data: searchData, isPlaceholderData } = searchQuery;
  // Waiting for the delay counts as searching; refreshing results that already fit the text
  // doesn't.
  const searching =
    isSearchEnabled && (!isSettled || (searchQuery.isFetching && (isPlaceholderData || !searchData)));
  // Typing "cat" after "ca" gives the results for "ca" as `stale`, then those for "cat" as
  // `found`.
  const answers = useMemo((): SkillAnswers => {
    if (!isSearchEnabled) return { category: pageData?.pages.flatMap(({ skills }) => skills ?? []) };
    return isSettled && !isPlaceholderData
      ? { found: searchData?.skills ?? [] }
      : { stale: searchData?.skills ?? [] };
  }, [isSearchEnabled, isSettled, isPlaceholderData, searchData, pageData]);

  // Offline, React Query pauses the query instead of reporting an error.
  const searchFailed = isSearchEnabled && !searching && (searchQuery.isError || searchQuery.isPaused);
  const categoryFailed = showsCategory && (pages.isError || pages.isPaused);
  return {
    answers,
    searching,
    loading: showsCategory && pages.isLoading,
    hasMore: showsCategory && pages.hasNextPage,
    loadingMore: showsCategory && pages.isFetchingNextPage,
    failed: searchFailed || categoryFailed,
    loadMore,
    // With pages loaded, only the next one is requested; otherwise the category starts over.
    retry() {
      if (searchFailed) void searchQuery.refetch();
      else if (pageData) void pages.fetchNextPage();
      else void pages.refetch();
    },
  };
}
