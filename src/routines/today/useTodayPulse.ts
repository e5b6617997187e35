import { onlineManager, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect, useIsFocused } from 'expo-router';
import { useCallback, useState } from 'react';
import { api } from '@/api/api';
import { inBackground } from '@/api/request/calls';
import { untilRead } from '@/cache/failedReads';
import { type CacheEdit, optimisticBeside } from '@/cache/optimistic';
import type { UiLanguage } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';
import { isUnreadable } from '@/lib/readings';
import { ROUTINES_QUERY, routinesQueryKey } from '../routineQueries';
import type { HubTab } from './HubTabs';
import type { AgendaEntry, PulseCard, TodayPulse } from './todayPulse';
import { agendaOf, todoOf } from './todayPulse';

const GOING_ON_POLL_MS = 4000;
const PULSE = ['today-pulse'] as const;

export const todayPulseQuery = (language: UiLanguage) =>
  queryOptions({ queryKey: [...PULSE, language], queryFn: () => api.getTodayPulse(language) });

/** Soon it says something else: more is being written, or a routine runs. */
const isGoingOn = (pulse?: TodayPulse) =>
  pulse?.generating === true || agendaOf(pulse).upcoming.some(({ running }) => running);

const isPulse = (data: unknown): data is TodayPulse => isRecord(data);

const editPulse = (change: (pulse: TodayPulse) => TodayPulse): CacheEdit => ({
  key: PULSE,
  update: (data) => (isPulse(data) ? change(data) : data),
});

const dropCard = ({ id }: PulseCard) =>
  editPulse((pulse) => ({ ...pulse, cards: pulse.cards?.filter((card) => card.id !== id) }));

/** Nobody is reminded of a to-do that is closed. */
const dropReminder = (card: PulseCard): CacheEdit => ({
  key: ['today-tasks-all'],
  update: (data) =>
    Array.isArray(data) ? data.filter((todo) => !isRecord(todo) || String(todo.id) !== todoOf(card)) : data,
});

const dropNeed = ({ id }: AgendaEntry) =>
  editPulse((pulse) => ({
    ...pulse,
    agenda: pulse.agenda && { ...pulse.agenda, needs: pulse.agenda.needs?.filter((one) => one.id !== id) },
  }));

/** The first read asks the server to begin anew; the query keeps the function for all that follow. */
function readAnew(language: UiLanguage) {
  let anew = true;
  return () => {
    const refresh = anew;
    anew = false;
    return api.getTodayPulse(language, refresh);
  };
}

/** The day's digest, for as long as its screen is in front. It is read anew whenever another tab of it is shown. */
export function useTodayPulse(tab: HubTab) {
  const client = useQueryClient();
  const language = useUiLanguage();
  const [refreshing, setRefreshing] = useState(false);
  const query = useQuery({
    ...todayPulseQuery(language),
    enabled: useIsFocused(),
    refetchOnMount: 'always',
    refetchInterval: (read) => (isGoingOn(read.state.data) ? GOING_ON_POLL_MS : untilRead(read)),
  });

  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: runs may have ended behind the other tab.
    useCallback(() => {
      for (const queryKey of [todayPulseQuery(language).queryKey, routinesQueryKey(language)]) {
        inBackground(client.refetchQueries({ queryKey, exact: true }, { cancelRefetch: false }));
      }
    }, [client, language, tab]),
  );

  const refresh = async () => {
    // Without a network it waits for one, however long that takes.
    setRefreshing(onlineManager.isOnline());
    const own = todayPulseQuery(language);
    try {
      await client.cancelQueries({ queryKey: own.queryKey, exact: true });
      await client.fetchQuery({ ...own, queryFn: readAnew(language), staleTime: 0 });
      await client.invalidateQueries({ queryKey: [ROUTINES_QUERY] });
    } catch {
      // What is there stays.
    }
    setRefreshing(false);
  };

  /** The card goes at once, and comes back when the server could not be told. */
  const closeTodo = useCallback(
    async (card: PulseCard, status: 'done' | 'cancelled') => {
      try {
        const edits = [dropCard(card), dropReminder(card)];
        await optimisticBeside(client, edits, () => api.setTodayTodo(todoOf(card), status));
      } catch {
        void client.invalidateQueries({ queryKey: PULSE });
      }
    },
    [client],
  );

  /** One that the server doesn't hear of comes back with the next digest. */
  const dismiss = useCallback(
    (edit: CacheEdit, id: string) =>
      void optimisticBeside(client, [edit], () => api.dismissTodayPulseCard(id).catch(() => {})),
    [client],
  );
  const dismissCard = useCallback(
    (card: PulseCard) => {
      if (todoOf(card)) void closeTodo(card, 'cancelled');
      else dismiss(dropCard(card), card.id);
    },
    [closeTodo, dismiss],
  );
  const dismissNeed = useCallback((entry: AgendaEntry) => dismiss(dropNeed(entry), entry.id), [dismiss]);

  return {
    pulse: query.data,
    isLoading: query.isLoading,
    /** There is nothing to show, for now. */
    isLost: !query.data && isUnreadable(query),
    refreshing,
    refresh: () => void refresh(),
    closeTodo,
    dismissCard,
    dismissNeed,
  };
}
