import { useQuery } from '@tanstack/react-query';
import { useIsFocused, useLocalSearchParams } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { Freeze } from 'react-freeze';
import { RefreshControl, StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { pushPage } from '@/navigation/openRoutes';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { ListPage } from '@/ui/pages/ListPage';
import { RoutineAddButton } from '../list/RoutineAddButton';
import { RoutineList } from '../list/RoutineList';
import { ROUTINES_POLL_MS, routinesQuery } from '../routineQueries';
import { RoutineSheet } from '../sheet/RoutineSheet';
import { useOpenRoutine } from '../sheet/useOpenRoutine';
import { type HubTab, HubTabs, readHubTab } from './HubTabs';
import { TodayTab } from './TodayTab';
import { type AgendaEntry, type AgendaList, agendaOf, chatOfEntry, waitingPageRoute } from './todayPulse';
import { todayTexts } from './todayTexts';
import { useTodayPulse } from './useTodayPulse';
import { useTodoTicks } from './useTodoTicks';

type TodayHubProps = {
  /** "routines", or "chat" for the tab "Today". */
  tab?: string;
  /** A changed value selects `tab` again. */
  tabNonce?: string;
};

export function TodayHub({ tab, tabNonce }: TodayHubProps) {
  const copy = useCopy(todayTexts);
  const [selected, setSelected] = useState<HubTab>(readHubTab(tab) ?? 'routines');
  const [lastNonce, setLastNonce] = useState(tabNonce);
  if (tabNonce && tabNonce !== lastNonce) {
    setLastNonce(tabNonce);
    setSelected(readHubTab(tab) ?? selected);
  }
  const [isCreating, setCreating] = useState(false);
  const [openId, setOpenId] = useState('');

  const today = useTodayPulse(selected);
  const ticks = useTodoTicks(today.closeTodo);
  const { data: routines } = useQuery({
    ...routinesQuery(useUiLanguage()),
    enabled: useIsFocused(),
    // The list of routines polls by itself. A routine opened from the agenda has no such list, so it is
    // polled here.
    ...(openId && { refetchInterval: ROUTINES_POLL_MS }),
  });
  const openRoutine = useOpenRoutine(openId, routines);

  /** The page to which an entry leads; null if that is the routine itself. */
  const routeOf = (entry: AgendaEntry, list: AgendaList) => {
    if (list === 'needs') return waitingPageRoute(entry);
    return list === 'items' ? chatOfEntry(entry) : null;
  };
  const openEntry = (entry: AgendaEntry, list: AgendaList) => {
    const isListed = routines?.some(({ id }) => id === entry.task_id);
    // The chat remains when the routine has been deleted.
    const route = routeOf(entry, list) ?? (isListed ? null : chatOfEntry(entry));
    if (route) pushPage(route);
    else if (isListed) setOpenId(entry.task_id ?? '');
  };
  const { needs } = agendaOf(today.pulse);
  /** By the id of a routine that waits for the user: opens the page where it waits. */
  const openWaiting = new Map<string, () => void>();
  for (const entry of needs) {
    const { task_id } = entry;
    if (task_id && !openWaiting.has(task_id) && waitingPageRoute(entry)) {
      openWaiting.set(task_id, () => openEntry(entry, 'needs'));
    }
  }
  const create = () => setCreating(true);
  const refreshControl = <RefreshControl refreshing={today.refreshing} onRefresh={today.refresh} />;

  return (
    <ListPage>
      <ScreenHeader
        divider={false}
        showBack={false}
        oneButton
        title={copy.title}
        left={<DrawerButton />}
        right={
          <RoutineAddButton
            onManual={() => {
              setSelected('routines');
              create();
            }}
          />
        }
      />
      <HubTabs selected={selected} showsTodayDot={needs.length > 0} onSelect={setSelected} />
      <Pane isShown={selected === 'routines'}>
        <RoutineList
          active={selected === 'routines'}
          openWaiting={openWaiting}
          refreshControl={refreshControl}
          onCreate={create}
        />
      </Pane>
      <Pane isShown={selected === 'chat'}>
        <TodayTab today={today} ticks={ticks} refreshControl={refreshControl} onOpen={openEntry} />
      </Pane>
      {isCreating && <RoutineSheet task="new" onClose={() => setCreating(false)} />}
      {openRoutine && <RoutineSheet key={openRoutine.id} task={openRoutine} onClose={() => setOpenId('')} />}
    </ListPage>
  );
}

/** A hidden tab keeps its state but doesn't render. */
function Pane({ isShown, children }: { isShown: boolean; children: ReactNode }) {
  const [isFrozen, setFrozen] = useState(!isShown);
  // Freezes one render later, so that the content first learns that it is hidden.
  useEffect(() => setFrozen(!isShown), [isShown]);
  return (
    <View style={isShown ? styles.shown : styles.hidden}>
      <Freeze freeze={isFrozen && !isShown}>{children}</Freeze>
    </View>
  );
}

export const MineHub = () => {
  const { tab, tabNonce } = useLocalSearchParams<{ tab?: string; tabNonce?: string }>();
  return <SignedInPage>{({ id }) => <TodayHub key={id} tab={tab} tabNonce={tabNonce} />}</SignedInPage>;
};

const styles = StyleSheet.create({ shown: { flex: 1 }, hidden: { display: 'none' } });
