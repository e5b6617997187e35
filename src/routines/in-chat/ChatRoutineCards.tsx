import { useQuery } from '@tanstack/react-query';
import { memo, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { useUiLanguage } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { RoutineCard } from '../RoutineCard';
import { routineSurfaces } from '../routineColors';
import { routinesQuery } from '../routineQueries';
import type { Routine } from '../routineRecords';
import { replyRoutines } from './savedRoutines';

type ChatRoutineCardsProps = {
  tools: readonly ToolRow[];
  /** The server may leave the steps' details out of long replies; `request` loads them. */
  details?: { request: () => void } | null;
  style?: StyleProp<ViewStyle>;
};

/** Below a reply, shows the routines that it has created or changed. */
export const ChatRoutineCards = memo(function ChatRoutineCards({
  tools,
  details,
  style,
}: ChatRoutineCardsProps) {
  const { ids, lacksDetails } = replyRoutines(tools);
  const request = details?.request;
  useEffect(() => {
    if (lacksDetails) request?.();
  }, [lacksDetails, request]);
  return ids === '' ? null : <RoutineCards ids={ids} style={style} />;
});

/**
 * Time at which the cards of these routines were first shown. If a routine is missing from a list that was
 * loaded later, the routine was deleted.
 */
const firstShownTimes = new Map<string, number>();

function firstShownAt(ids: string): number {
  const time = firstShownTimes.get(ids) ?? Date.now();
  firstShownTimes.set(ids, time);
  return time;
}

const openRoutine = ({ id }: Routine) => pushPage({ pathname: '/today-tasks', params: { taskId: id } });

/** `ids` is a text with commas, because a new list would render the cards again. */
const RoutineCards = memo(function RoutineCards({
  ids,
  style,
}: {
  ids: string;
  style?: StyleProp<ViewStyle>;
}) {
  const { data, dataUpdatedAt, isFetching, refetch } = useQuery(routinesQuery(useUiLanguage()));
  const [refetchedIds, setRefetchedIds] = useState('');
  const routineIds = ids.split(',');
  const { ui } = useTheme();
  const find = (id: string) => data?.find((routine) => routine.id.toLowerCase() === id);
  // The reply has created a routine since the list was loaded, so the list is loaded again, but only once.
  const isMissing = data !== undefined && dataUpdatedAt < firstShownAt(ids) && !routineIds.every(find);
  const shouldRefetch = isMissing && !isFetching && refetchedIds !== ids;
  useEffect(() => {
    if (!shouldRefetch) return;
    setRefetchedIds(ids);
    void refetch();
  }, [shouldRefetch, ids, refetch]);

  const isRefetched = refetchedIds === ids && !isFetching;
  const isLoading = data ? isMissing && !isRefetched : isFetching;
  const rows = routineIds.flatMap((id) => {
    const routine = find(id);
    if (routine)
      return <RoutineCard key={id} task={routine} onPress={openRoutine} style={[ui.card, styles.card]} />;
    return isLoading ? <RoutineCardPlaceholder key={id} /> : [];
  });
  return rows.length > 0 && <View style={[styles.stack, style]}>{rows}</View>;
});

function RoutineCardPlaceholder() {
  const { colors, ui } = useTheme();
  const { chip } = routineSurfaces(colors);
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={[ui.card, styles.card, styles.placeholder]}
    >
      <View style={[styles.title, { backgroundColor: chip }]} />
      <View style={[styles.line, { backgroundColor: chip }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  stack: { marginTop: 12, gap: 10 },
  card: { maxWidth: 680, padding: 0 },
  placeholder: {
    minHeight: 68,
    justifyContent: 'center',
    gap: 12,
    paddingHorizontal: 16,
  },
  title: { width: '46%', height: 14, borderRadius: 7 },
  line: { width: '62%', height: 10, borderRadius: 5 },
});
