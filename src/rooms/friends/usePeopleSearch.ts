/*
 * Looks up people on the server once typing has paused, and tells apart searching, failing and
 * finding nobody. Results of the previous text stay in `found` until the new ones arrive.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import type { CommunityUser } from '@/api/endpoints/people/community';
import { useDebounced } from '@/lib/useDebounced';
import { pollWhileVisible } from '@/people/friendQueries';
import { peopleQuery } from '@/people/peopleQuery';

const SEARCH_AFTER_MS = 300;
/**
 * One shared array, so an empty result stays the same object between renders.
 */
const NOBODY: readonly CommunityUser[] = [];

export function usePeopleSearch(ownerId: string, search: string) {
  const text = search.trim();
  const debouncedText = useDebounced(text, SEARCH_AFTER_MS);
  const isSearch = text !== '';
  const { data, isFetching, isPlaceholderData, isError, isPaused, refetch } = useQuery({
    ...peopleQuery(ownerId, debouncedText),
    ...(useIsFocused() && pollWhileVisible),
    enabled: isSearch && debouncedText !== '',
    placeholderData: keepPreviousData,
  });
  // After "an" has been answered and "ann" is typed, this is true during the delay and then while
  // the old results stand in. A later poll that refreshes real results for "ann" leaves it false.
  const searching = isSearch && (debouncedText !== text || (isFetching && (isPlaceholderData || !data)));
  return {
    found: (isSearch && data?.users) || NOBODY,
    searching,
    // Offline the query is paused, which must not look like "no one found".
    failed: isSearch && !searching && (isError || isPaused),
    retry: () => void refetch(),
  };
}
