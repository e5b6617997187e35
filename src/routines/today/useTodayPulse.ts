/*
 * Loads the pulse, keeps it fresh and supplies the actions that change it. The query polls while
 * the page has focus, gaining focus or changing the tab reloads both pulse and routines, and
 * `refresh` also asks the server for new suggestions. Closing and dismissing pass a request to the
 * cache helper together with the edits that remove the entry from cached data. Reads and edits
 * meet in the key `today-pulse`.
 */
import { onlineManager, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect, useIsFocused } from 'expo-router';
import { useCallback, useState } from 'react';
import { api } from '@/api/api';
import { inBackground } from '@/api/request/calls';
import { type CacheEdit, optimisticWithoutReload } from '@/cache/optimistic';
import { retryInterval } from '@/cache/queryRetries';
import type { UiLanguage } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';
import { hasLoadFailed, isStillLoading } from '@/lib/queryStatus';
import { ROUTINES_QUERY, routinesQueryKey } from '../routineQueries';
import type { HubTab } from './HubTabs';
import type { AgendaEntry, PulseCard, TodayPulse } from './todayPulse';
import { agendaOf, todoIdOf } from './todayPulse';

/**
 * Applies while suggestions are being written or a listed run is in progress; otherwise
 * `retryInterval` decides.
 */
const CHANGING_POLL_MS = 4000;
const PULSE_KEY = ['today-pulse'] as const;

/**
 * The language is part of the key, so each language has its own cached pulse. `PULSE_KEY` alone is
 * the prefix that matches them all when invalidating.
 */
export const todayPulseQuery = (language: UiLanguage) =>
  queryOptions({ queryKey: [...PULSE_KEY, language], queryFn: () => api.getTodayPulse(language) });

const changesSoon = (pulse?: TodayPulse) =>
  pulse?.generating === true || agendaOf(pulse).upcoming.some(({ running }) => running);

const isPulse = (data: unknown): data is TodayPulse => isRecord(data);

const editPulse = (change: (pulse: TodayPulse) => TodayPulse): CacheEdit => ({
  key: PULSE_KEY,
  // Data that isn't a record, such as `undefined` before the first load, is handed back unchanged.
  update: (data) => (isPulse(data) ? change(data) : data),
});

/**
 * Builds a new pulse instead of changing the cached one, so the earlier object stays intact.
 */
const dropCard = ({ id }: PulseCard) =>
  editPulse((pulse) => ({ ...pulse, cards: pulse.cards?.filter((card) => card.id !== id) }));

/** The device schedules its notifications from this list of to-dos. */
const dropReminder = (card: PulseCard): CacheEdit => ({
  key: ['today-tasks-all'],
  // Ids are compared as text, since a cached id may not be a string. Elements that aren't records
  // are kept.
  update: (data) =>
    Array.isArray(data) ? data.filter((todo) => !isRecord(todo) || String(todo.id) !== todoIdOf(card)) : data,
});

const dropWaitingEntry = ({ id }: AgendaEntry) =>
  editPulse((pulse) => ({
    ...pulse,
    agenda: pulse.agenda && { ...pulse.agenda, needs: pulse.agenda.needs?.filter((one) => one.id !== id) },
  }));

/** Only the first call asks the server for new suggestions: the query keeps this function for later reads. */
function readWithNewSuggestions(language: UiLanguage) {
  let asksForNew = true;
  return () => {
    const refresh = asksForNew;
    // Cleared before the request goes out, so a later read is an ordinary one even if this request
    // fails.
    asksForNew = false;
    return api.getTodayPulse(language, refresh);
  };
}

/** The "pulse" is what the server has put together for today: an agenda and suggestions. */
export function useTodayPulse(tab: HubTab) {
  const client = useQueryClient();
  const language = useUiLanguage();
  const [refreshing, setRefreshing] = useState(false);
  const query = useQuery({
    ...todayPulseQuery(language),
    enabled: useIsFocused(),
    refetchOnMount: 'always',
    refetchInterval: (read) => (changesSoon(read.state.data) ? CHANGING_POLL_MS : retryInterval(read)),
  });

  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: changing the tab reloads, because runs may have ended in the meantime
    useCallback(() => {
      for (const queryKey of [todayPulseQuery(language).queryKey, routinesQueryKey(language)]) {
        // `cancelRefetch: false` joins a read that is already running instead of starting it
        // again, and `exact` limits the reload to this one key.
        inBackground(client.refetchQueries({ queryKey, exact: true }, { cancelRefetch: false }));
      }
    }, [client, language, tab]),
  );

  const refresh = async () => {
    // Offline, the request waits for a network, so no spinner is shown.
    setRefreshing(onlineManager.isOnline());
    const pulseQuery = todayPulseQuery(language);
    try {
      // `fetchQuery` would otherwise share a read that is already running, and the wish for new
      // suggestions would never reach the server.
      await client.cancelQueries({ queryKey: pulseQuery.queryKey, exact: true });
      // With a stale time of 0, cached data isn't returned in place of a request.
      await client.fetchQuery({ ...pulseQuery, queryFn: readWithNewSuggestions(language), staleTime: 0 });
      await client.invalidateQueries({ queryKey: [ROUTINES_QUERY] });
    } catch {
      // The old data stays.
    }
    // Reached after a failure too, because the `catch` above ends the error; the spinner can't get
    // stuck on one.
    setRefreshing(false);
  };

  // Must keep its identity between renders: `useTodoTicks` sends its waiting ticks as soon as it
  // is given another function, which would cut the time for undoing short.
  const closeTodo = useCallback(
    async (card: PulseCard, status: 'done' | 'cancelled') => {
      try {
        const edits = [dropCard(card), dropReminder(card)];
        await optimisticWithoutReload(client, edits, () => api.setTodayTodo(todoIdOf(card), status));
      } catch {
        // Reads the pulse again, so the card returns if the server still lists it. The error isn't
        // passed on, and so `useTodoTicks` goes on to remove the mark.
        void client.invalidateQueries({ queryKey: PULSE_KEY });
      }
    },
    [client],
  );

  // A refused dismissal is ignored, so the helper sees no failure; the entry can return with a
  // later read.
  const dismiss = useCallback(
    (edit: CacheEdit, id: string) =>
      optimisticWithoutReload(client, [edit], () => api.dismissTodayPulseCard(id).catch(() => {})),
    [client],
  );
  const dismissCard = useCallback(
    (card: PulseCard) => {
      // A to-do is cancelled by its task id. Any other card, including a to-do without a task, is
      // dismissed by its card id.
      if (todoIdOf(card)) void closeTodo(card, 'cancelled');
      else void dismiss(dropCard(card), card.id);
    },
    [closeTodo, dismiss],
  );
  const dismissWaitingEntry = useCallback(
    async (entry: AgendaEntry) => {
      // Waits for the request, so that the routines are read again only after the server has dealt
      // with the dismissal.
      await dismiss(dropWaitingEntry(entry), entry.id);
      // The routine no longer waits for the user there, either.
      inBackground(client.invalidateQueries({ queryKey: [ROUTINES_QUERY] }));
    },
    [client, dismiss],
  );

  return {
    pulse: query.data,
    isLoading: isStillLoading(query),
    hasFailed: !query.data && hasLoadFailed(query),
    refreshing,
    refresh: () => void refresh(),
    closeTodo,
    dismissCard,
    dismissWaitingEntry,
  };
}
