import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { type ReactElement, useCallback, useEffect, useMemo, useState } from 'react';
import { type RefreshControlProps, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { ChoiceRow } from '@/ui/forms/FormSelect';
import { Ionicons } from '@/ui/icons/Ionicons';
import { SELECT_ICON } from '@/ui/icons/menuIcons';
import { useColumn } from '@/ui/layout/contentColumn';
import type { MenuItem } from '@/ui/menu/menuItems';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { SelectionActions } from '@/ui/selection/SelectionActions';
import { SelectionHeader } from '@/ui/selection/SelectionHeader';
import { useMultiSelect } from '@/ui/selection/useMultiSelect';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { RoutineCard } from '../RoutineCard';
import { ROUTINES_POLL_MS, routinesQuery } from '../routineQueries';
import { lastStatusOf, type Routine } from '../routineRecords';
import { RoutineSheet } from '../sheet/RoutineSheet';
import { openRoutineChat } from './openRoutineChat';
import { RoutineEmpty } from './RoutineEmpty';
import { inListOrder, routineLive } from './routineOrder';
import { todayListStyles } from './todayListStyles';
import { useRoutineActions } from './useRoutineActions';

/** What is left free below the last row, while actions float over it. */
const ACTIONS_ROOM = 84;

type RoutineListProps = {
  /** A routine to open on arrival. */
  taskId?: string;
  /** Whether the list is in front. */
  active?: boolean;
  /** How to reach the runs that wait for the user, by the id of their routine. */
  waiting?: ReadonlyMap<string, () => void>;
  refreshControl?: ReactElement<RefreshControlProps>;
  onCreate?: () => void;
  /** Whether there is nothing but the way to a first routine. */
  onBareChange?: (isBare: boolean) => void;
};

type Asked = { kind: 'menu' | 'deletion'; routine: Routine } | { kind: 'deletions' } | null;

/** All routines of the user, the urgent ones first. */
export function RoutineList({
  taskId = '',
  active = true,
  waiting,
  refreshControl,
  onCreate,
  onBareChange,
}: RoutineListProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const column = useColumn();
  const { bottom } = useSafeAreaInsets();
  const look = todayListStyles(colors);
  const { data, isError, refetch } = useQuery({
    ...routinesQuery(i18n.language),
    enabled: useIsFocused() && active,
    refetchInterval: ROUTINES_POLL_MS,
  });
  const sorted = useMemo(() => inListOrder(data ?? []), [data]);
  const actions = useRoutineActions();

  const [arrivedFor, setArrivedFor] = useState(taskId);
  const [openId, setOpenId] = useState(taskId);
  if (taskId !== arrivedFor) {
    setArrivedFor(taskId);
    if (taskId) setOpenId(taskId);
  }
  const [isCreating, setCreating] = useState(false);
  const [asked, setAsked] = useState<Asked>(null);
  const selection = useMultiSelect();
  const { selecting, picked, toggle, exit } = selection;
  useEffect(() => {
    if (!active) exit();
  }, [active, exit]);

  const isBare = data?.length === 0;
  useEffect(() => onBareChange?.(isBare), [isBare, onBareChange]);

  const press = useCallback(
    ({ id }: Routine) => (selecting ? toggle(id) : setOpenId(id)),
    [selecting, toggle],
  );
  const hold = useCallback(
    (routine: Routine) => (selecting ? toggle(routine.id) : setAsked({ kind: 'menu', routine })),
    [selecting, toggle],
  );
  const create = onCreate ?? (() => setCreating(true));
  const open = sorted.find(({ id }) => id === openId);
  const chosen = sorted.filter(({ id }) => picked.has(id));
  const about = asked && 'routine' in asked ? asked.routine : null;
  const close = () => setAsked(null);
  const leaveIfOpen = (routines: readonly Routine[]) => {
    if (routines.some(({ id }) => id === openId)) setOpenId('');
  };

  const card = (routine: Routine) => {
    const handle = lastStatusOf(routine) === 'needs_user' ? waiting?.get(routine.id) : undefined;
    return (
      <RoutineCard
        key={routine.id}
        task={routine}
        selecting={selecting}
        selected={picked.has(routine.id)}
        onPress={press}
        onLongPress={hold}
        action={handle && { label: t('routines.handle'), onPress: handle }}
      />
    );
  };

  const menuItems = (routine: Routine): MenuItem[] => {
    const isActive = routine.status === 'active';
    return [
      {
        label: t(routine.is_running ? 'routines.running' : 'routines.runNow'),
        icon: 'play-outline',
        disabled: actions.busy || routine.is_running === true,
        onPress() {
          afterSheetClose(() => setOpenId(routine.id));
          void actions.run(routine);
        },
      },
      ...(routine.status === 'done'
        ? []
        : [
            {
              label: t(isActive ? 'routines.pause' : 'routines.resume'),
              icon: isActive ? ('pause-outline' as const) : ('play-outline' as const),
              disabled: actions.busy,
              onPress: () => void actions.setStatus(routine, isActive ? 'paused' : 'active'),
            },
          ]),
      { label: t('select.start'), icon: SELECT_ICON, onPress: () => selection.start(routine.id) },
      {
        label: t('common.delete'),
        icon: 'trash-outline',
        destructive: true,
        onPress: () => afterSheetClose(() => setAsked({ kind: 'deletion', routine })),
      },
    ];
  };

  return (
    <View style={styles.fill}>
      <SelectionHeader selection={selection} keys={sorted.map(({ id }) => id)}>
        {null}
      </SelectionHeader>
      {!data && (
        <View style={[styles.waiting, column]}>
          {isError ? <ChoiceRow label={t('common.retry')} onPress={() => void refetch()} /> : <Spinner />}
        </View>
      )}
      {isBare && (
        <RoutineEmpty
          onPage
          refreshControl={refreshControl}
          onChat={() => openRoutineChat(i18n.language)}
          onManual={create}
        />
      )}
      {sorted.length > 0 && (
        <ScrollView
          refreshControl={refreshControl}
          contentContainerStyle={[
            look.content,
            column,
            { paddingBottom: bottom + (selecting ? ACTIONS_ROOM : 24) },
          ]}
        >
          <FoldedCards routines={sorted} whole={selecting} card={card} />
        </ScrollView>
      )}
      {selecting && (
        <SelectionActions
          bottom={bottom + 12}
          disabled={!chosen.length}
          actions={[
            {
              label: t('common.delete'),
              icon: 'trash-outline',
              destructive: true,
              onPress: () => setAsked({ kind: 'deletions' }),
            },
          ]}
        />
      )}
      <SheetMenu
        visible={asked?.kind === 'menu'}
        title={about?.title ?? ''}
        items={about ? menuItems(about) : []}
        onClose={close}
      />
      <ConfirmSheet
        visible={asked?.kind === 'deletion'}
        title={t('routines.deleteConfirm')}
        message={about?.title ?? ''}
        messageLines={2}
        confirmLabel={t('common.delete')}
        onClose={close}
        onConfirm={() => {
          if (!about) return;
          leaveIfOpen([about]);
          void actions.remove(about);
        }}
      />
      <ConfirmSheet
        visible={asked?.kind === 'deletions'}
        title={t('select.deleteTasks', { count: chosen.length })}
        confirmLabel={t('common.delete')}
        onClose={close}
        onConfirm={() => {
          exit();
          leaveIfOpen(chosen);
          if (chosen.length) void actions.removeMany(chosen);
        }}
      />
      {open && <RoutineSheet key={open.id} task={open} onClose={() => setOpenId('')} />}
      {isCreating && <RoutineSheet task="new" onClose={() => setCreating(false)} />}
    </View>
  );
}

/** What goes on stands first; what is paused or over can be unfolded. */
function FoldedCards({
  routines,
  whole,
  card,
}: {
  routines: readonly Routine[];
  /** Without a fold, in the order of the list. */
  whole: boolean;
  card: (routine: Routine) => ReactElement;
}) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = todayListStyles(colors);
  const [choice, setChoice] = useState<boolean | null>(null);
  if (whole) return routines.map(card);
  const live = routines.filter(routineLive);
  const ended = routines.filter((routine) => !routineLive(routine));
  const expanded = choice ?? !live.length;
  return (
    <>
      {live.map(card)}
      {ended.length > 0 && (
        <Touchable accessibilityState={{ expanded }} onPress={() => setChoice(!expanded)} style={look.fold}>
          <Text style={look.foldText}>{`${t('routines.ended')} ${ended.length}`}</Text>
          <Ionicons name={expanded ? 'chevron-up' : 'chevron-down'} size={16} color={colors.textDim} />
        </Touchable>
      )}
      {expanded && ended.map(card)}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  waiting: { padding: 16, paddingTop: 32 },
});
