/*
 * Defines the cache keys and queries for routines and their runs, and the edits that keep cached
 * lists in step with changes. Lists are keyed by language under a common first element, so edits
 * and reloads can address them all by that element. Components read through the query options,
 * while actions use `editRoutine` and `deleteRoutines`.
 */
import { type QueryClient, type QueryKey, queryOptions, useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';
import { api } from '@/api/api';
import { dropFromList, editInList } from '@/cache/cacheEdits';
import { deleteEach } from '@/cache/deleteEach';
import type { CacheEdit } from '@/cache/optimistic';
import type { UiLanguage } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import type { Routine } from './routineRecords';

export const ROUTINES_QUERY = 'today-schedules';

export const ROUTINES_POLL_MS = 5000;

export const routinesQueryKey = (language: UiLanguage) => [ROUTINES_QUERY, language] as const;
export const routineRunsQueryKey = (routineId: string) => ['schedule-runs', routineId] as const;

/** The server writes some texts of a routine, so each language has its own list. */
export const routinesQuery = (language: UiLanguage) =>
  queryOptions({ queryKey: routinesQueryKey(language), queryFn: () => api.listSchedules(language) });

export const routineRunsQuery = (routineId: string) =>
  queryOptions({
    queryKey: routineRunsQueryKey(routineId),
    queryFn: () => api.scheduleRuns(routineId),
  });

/**
 * React Query matches keys by prefix, so the first entry covers the list of every language. The
 * runs of a single routine aren't included.
 */
export const ROUTINE_QUERY_KEYS: readonly QueryKey[] = [
  [ROUTINES_QUERY],
  ['bot-routines'],
  ['bot-routine-suggestions'],
  ['bots'],
];

export const refreshRoutines = (client: QueryClient) =>
  Promise.all(ROUTINE_QUERY_KEYS.map((queryKey) => client.invalidateQueries({ queryKey })));

/**
 * A routine can be cached in two kinds of list, and both are patched so that they don't disagree.
 */
export const editRoutine = (
  id: string,
  patch: Partial<Pick<Routine, 'status' | 'is_running'>>,
): CacheEdit[] => [editInList([ROUTINES_QUERY], id, patch), editInList(['bot-routines'], id, patch)];

/** Resolves to the routines that couldn't be deleted. */
export function deleteRoutines(client: QueryClient, routines: readonly Routine[]) {
  // A set keeps the check quick, as it is made for each cached routine.
  const ids = new Set(routines.map(({ id }) => id));
  return deleteEach(client, routines, {
    edits: [dropFromList<Routine>([ROUTINES_QUERY], ({ id }) => ids.has(id))],
    deleteItem: ({ id }) => api.deleteSchedule(id),
    reload: ROUTINE_QUERY_KEYS,
  });
}

/** Returns the newest cached copy of a routine without loading anything. */
export function useLiveRoutine(routine: Routine): Routine {
  // Memoized by id, so the search isn't repeated on renders where neither the list nor the id
  // changed.
  const select = useCallback(
    (routines: readonly Routine[]) => routines.find(({ id }) => id === routine.id),
    [routine.id],
  );
  // `enabled: false` only subscribes to the cache. If the list isn't cached or no longer has the
  // routine, the copy passed in is returned.
  const { data } = useQuery({ ...routinesQuery(useUiLanguage()), enabled: false, select });
  return data ?? routine;
}
