/*
 * Shows routines as cards and holds the state for what opens from them: the detail sheet, the
 * sheet for a new routine, the multi-select bar and the dialogs. One polled query feeds the list,
 * and its sorted result drives the cards, the header's keys and the routines picked for deletion.
 * A tap or a long press does different things depending on whether selection is on. The cards
 * themselves go through `CollapsibleCards`, which puts live routines first and folds the ended
 * ones away.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { type ReactElement, useCallback, useEffect, useMemo, useState } from 'react';
import { type RefreshControlProps, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useColumn } from '@/ui/layout/contentColumn';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SelectionActions } from '@/ui/selection/SelectionActions';
import { SelectionHeader } from '@/ui/selection/SelectionHeader';
import { useMultiSelect } from '@/ui/selection/useMultiSelect';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { RoutineCard } from '../RoutineCard';
import { ROUTINES_POLL_MS, routinesQuery } from '../routineQueries';
import { lastStatusOf, type Routine } from '../routineRecords';
import { RoutineSheet } from '../sheet/RoutineSheet';
import { useOpenRoutine } from '../sheet/useOpenRoutine';
import { openRoutineChat } from './openRoutineChat';
import { type RoutineDialog, RoutineDialogs } from './RoutineDialogs';
import { RoutineEmpty } from './RoutineEmpty';
import { routineLive, sortedRoutines } from './routineOrder';
import { todayListStyles } from './todayListStyles';

/**
 * Replaces the usual 24 below the last card while the action bar is shown, so that the card can
 * still be scrolled clear of the bar.
 */
const SELECTION_BAR_PADDING = 84;

type RoutineListProps = {
  /** The routine to open. */
  taskId?: string;
  /** Called when the opened routine is closed, so that a reload doesn't open it again. */
  onTaskClosed?: () => void;
  /** False while another tab is shown. */
  active?: boolean;
  /** For routines that wait for the user, by id: opens the page where they do. */
  openWaiting?: ReadonlyMap<string, () => void>;
  refreshControl?: ReactElement<RefreshControlProps>;
  onCreate?: () => void;
  /** Reports whether the list is empty and only offers to create a routine. */
  onBareChange?: (isBare: boolean) => void;
};

export function RoutineList({
  taskId = '',
  onTaskClosed,
  active = true,
  openWaiting,
  refreshControl,
  onCreate,
  onBareChange,
}: RoutineListProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const column = useColumn();
  const { bottom } = useSafeAreaInsets();
  const listStyles = todayListStyles(colors);
  // The hook stands before `&&`, so it runs on every render whatever `active` is. When either part
  // is false, the query is disabled and polling pauses.
  const isInFront = useIsFocused() && active;
  const routines = useQuery({
    ...routinesQuery(i18n.language),
    enabled: isInFront,
    refetchInterval: ROUTINES_POLL_MS,
    // Runs may have ended or been stopped while the list was hidden.
    staleTime: 0,
    // Each language has its own query. The old list stays until the new one has loaded, so that an open
    // routine stays open.
    placeholderData: keepPreviousData,
  });
  const { data } = routines;
  // `data` is undefined until the first load, which gives an empty list here. `isEmpty` below
  // therefore looks at `data` itself.
  const routineList = useMemo(() => sortedRoutines(data ?? []), [data]);

  // Remembers the last `taskId` seen, so that a new one from the route opens its sheet although
  // `openId` is separate state. It changes during render, and React renders again with the new
  // values before it goes on to the children.
  const [lastTaskId, setLastTaskId] = useState(taskId);
  const [openId, setOpenId] = useState(taskId);
  if (taskId !== lastTaskId) {
    // Must be set on every change, also to an empty id; otherwise the condition would stay true
    // and the render would repeat without end. Going from 'a' to '' and back to 'a' thus opens 'a'
    // a second time.
    setLastTaskId(taskId);
    // An empty id leaves `openId` alone, so clearing the route parameter doesn't close a routine
    // that was opened by a tap.
    if (taskId) setOpenId(taskId);
  }
  // Used both when the sheet is closed and when the open routine is deleted. The parent is told
  // only if it passed a `taskId`, since otherwise it has nothing to clear.
  const close = () => {
    setOpenId('');
    if (taskId) onTaskClosed?.();
  };
  const [isCreating, setCreating] = useState(false);
  const [dialog, setDialog] = useState<RoutineDialog | null>(null);
  const selection = useMultiSelect(isInFront);
  const { selecting, picked, toggle, exit } = selection;
  // Ends the selection when another tab is shown. Losing screen focus alone doesn't trigger this
  // effect, because it depends on `active` and not on `isInFront`.
  useEffect(() => {
    if (!active) exit();
  }, [active, exit]);

  // False while `data` is undefined, so a list that is loading or failed to load isn't reported as
  // bare.
  const isEmpty = data?.length === 0;
  useEffect(() => onBareChange?.(isEmpty), [isEmpty, onBareChange]);

  // Kept stable between renders until selection starts or ends, so the cards get the same function
  // on each poll.
  const press = useCallback(
    ({ id }: Routine) => (selecting ? toggle(id) : setOpenId(id)),
    [selecting, toggle],
  );
  const longPress = useCallback(
    (routine: Routine) => (selecting ? toggle(routine.id) : setDialog({ kind: 'menu', routine })),
    [selecting, toggle],
  );
  // With `onCreate`, the parent shows the sheet for a new routine and `isCreating` stays false
  // here, so two sheets don't open.
  const create = onCreate ?? (() => setCreating(true));
  const openRoutine = useOpenRoutine(openId, routineList);
  // Picked ids are matched against the current list, so a routine that vanished in a poll drops
  // out. With 'a' and 'b' picked and 'b' gone, only 'a' is left to delete; with none left, the
  // delete action is disabled.
  const selectedRoutines = routineList.filter(({ id }) => picked.has(id));

  const renderCard = (routine: Routine) => {
    // The card gets its button only if the routine waits for the user and the parent knows a page
    // for it; otherwise `action` is undefined.
    const openWaitingPage = lastStatusOf(routine) === 'needs_user' ? openWaiting?.get(routine.id) : undefined;
    return (
      <RoutineCard
        key={routine.id}
        task={routine}
        selecting={selecting}
        selected={picked.has(routine.id)}
        onPress={press}
        onLongPress={longPress}
        action={openWaitingPage && { label: t('routines.handle'), onPress: openWaitingPage }}
      />
    );
  };

  return (
    <View style={styles.fill}>
      <SelectionHeader selection={selection} keys={routineList.map(({ id }) => id)} />
      {!data && (
        <View style={[styles.waiting, column]}>
          <QueryFeedback query={routines} />
        </View>
      )}
      {isEmpty && (
        <RoutineEmpty
          onCardPage
          refreshControl={refreshControl}
          onChat={() => openRoutineChat(i18n.language)}
          onManual={create}
        />
      )}
      {routineList.length > 0 && (
        <ScrollView
          refreshControl={refreshControl}
          contentContainerStyle={[
            listStyles.content,
            column,
            { paddingBottom: bottom + (selecting ? SELECTION_BAR_PADDING : 24) },
          ]}
        >
          <CollapsibleCards routines={routineList} showsAll={selecting} renderCard={renderCard} />
        </ScrollView>
      )}
      {selecting && (
        <SelectionActions
          bottom={bottom + 12}
          disabled={!selectedRoutines.length}
          actions={[
            {
              label: t('common.delete'),
              icon: 'trash-outline',
              destructive: true,
              onPress: () => setDialog({ kind: 'deletion of selected' }),
            },
          ]}
        />
      )}
      <RoutineDialogs
        dialog={dialog}
        setDialog={setDialog}
        selectedRoutines={selectedRoutines}
        onOpen={({ id }) => setOpenId(id)}
        onSelect={({ id }) => selection.start(id)}
        onDelete={(routines) => {
          exit();
          // The sheet of a deleted routine must not stay open, and `close` also clears the route
          // parameter through the parent.
          if (routines.some(({ id }) => id === openId)) close();
        }}
      />
      {openRoutine && <RoutineSheet key={openRoutine.id} task={openRoutine} onClose={close} />}
      {isCreating && <RoutineSheet task="new" onClose={() => setCreating(false)} />}
    </View>
  );
}

/**
 * Renders live routines, then a fold with the count of ended ones. While selecting it drops the
 * fold and shows every card, since the selection header works on the ids of the whole list.
 */
function CollapsibleCards({
  routines,
  showsAll,
  renderCard,
}: {
  routines: readonly Routine[];
  showsAll: boolean;
  renderCard: (routine: Routine) => ReactElement;
}) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const listStyles = todayListStyles(colors);
  // Null means the user hasn't touched the fold, so the default applies. After a tap the choice
  // wins, even if live routines come or go.
  const [userChoice, setUserChoice] = useState<boolean | null>(null);
  // This return must stay below the hooks, whose number may not change when selection starts or
  // ends.
  if (showsAll) return routines.map(renderCard);
  // Filtering keeps the sorted order within both groups. A paused routine that failed ranks high
  // in the sort but still lands among the ended ones.
  const liveRoutines = routines.filter(routineLive);
  const endedRoutines = routines.filter((routine) => !routineLive(routine));
  // With no live routines and 3 ended ones the fold starts open, so the page isn't just a single
  // line; the first tap then stores false and closes it.
  const expanded = userChoice ?? !liveRoutines.length;
  return (
    <>
      {liveRoutines.map(renderCard)}
      {endedRoutines.length > 0 && (
        <Touchable
          accessibilityState={{ expanded }}
          onPress={() => setUserChoice(!expanded)}
          style={listStyles.fold}
        >
          <Text style={listStyles.foldText}>{`${t('routines.ended')} ${endedRoutines.length}`}</Text>
          <Ionicons name={expanded ? 'chevron-up' : 'chevron-down'} size={16} color={colors.textDim} />
        </Touchable>
      )}
      {expanded && endedRoutines.map(renderCard)}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  waiting: { padding: 16, paddingTop: 32 },
});
