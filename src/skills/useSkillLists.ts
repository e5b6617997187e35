import { keepPreviousData, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { api } from '@/api/api';
import { useNextPage } from '@/cache/useNextPage';
import { useDebounced } from '@/lib/useDebounced';
import type { SkillAnswers } from '@/skills/pickerLists';
import { skillSearchQuery } from '@/skills/skillQueries';

const PAGE = 60;
const FRESH_MS = 60_000;
const KEPT_MS = 300_000;
const SEARCH_AFTER_MS = 250;
/** Single letters are only searched in the user's own list. */
const LEAST_TEXT = 2;

type SkillListsInput = {
  enabled: boolean;
  ownerId: string;
  category: string;
  search: string;
};

export function useSkillLists({ enabled, ownerId, category, search }: SkillListsInput) {
  const text = search.trim();
  const isOpen = enabled && category !== '' && text === '';
  const pages = useInfiniteQuery({
    queryKey: ['skills-category', ownerId, category],
    queryFn: ({ pageParam, signal }) =>
      api.listSkills({ category, limit: PAGE, offset: pageParam }, { ownerId, signal }),
    initialPageParam: 0,
    getNextPageParam: (last, all) =>
      last.has_more && last.skills?.length
        ? all.reduce((count, { skills }) => count + (skills?.length ?? 0), 0)
        : undefined,
    enabled: isOpen,
    staleTime: FRESH_MS,
    gcTime: KEPT_MS,
  });

  const loadMore = useNextPage({
    count: pages.data?.pages.length ?? 0,
    mayRead: isOpen && pages.hasNextPage && !pages.isFetching && !pages.isError,
    read: pages.fetchNextPage,
  });

  const searches = enabled && text.length >= LEAST_TEXT;
  const settled = useDebounced(text, SEARCH_AFTER_MS);
  const isAsked = settled === text;
  const hits = useQuery({
    ...skillSearchQuery(ownerId, settled),
    enabled: searches && settled.length >= LEAST_TEXT,
    placeholderData: keepPreviousData,
  });
  const { data: pageData } = pages;
  const { data: hitData, isPlaceholderData } = hits;
  const searching = searches && (!isAsked || (hits.isFetching && (isPlaceholderData || !hitData)));
  const answers = useMemo((): SkillAnswers => {
    if (!searches) return { category: pageData?.pages.flatMap(({ skills }) => skills ?? []) };
    return isAsked && !isPlaceholderData
      ? { found: hitData?.skills ?? [] }
      : { stale: hitData?.skills ?? [] };
  }, [searches, isAsked, isPlaceholderData, hitData, pageData]);

  // Offline, React Query pauses the query instead of reporting an error.
  const searchFailed = searches && !searching && (hits.isError || hits.isPaused);
  const categoryFailed = isOpen && (pages.isError || pages.isPaused);
  return {
    answers,
    searching,
    loading: isOpen && pages.isLoading,
    hasMore: isOpen && pages.hasNextPage,
    loadingMore: isOpen && pages.isFetchingNextPage,
    failed: searchFailed || categoryFailed,
    loadMore,
    retry() {
      if (searchFailed) void hits.refetch();
      else if (pageData) void pages.fetchNextPage();
      else void pages.refetch();
    },
  };
}
