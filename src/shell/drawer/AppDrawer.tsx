/*
 * Builds the drawer for the signed-in user and places it in a docked or a sliding frame. Thread
 * data is turned into rows, then into a function that renders list entries, while menus and
 * selection feed their state back into both. Selection mode swaps the header, the entries and the
 * bottom actions of the same panel. Deleting several chats takes two steps: the picked threads are
 * stored first, and removed only after the sheet is confirmed.
 */
import { memo, useEffect, useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { User } from '@/api/session/user';
import { useAuth } from '@/auth/AuthProvider';
import { verifyLiveActivity } from '@/conversations/activity/activityStore';
import { type ThreadItem, threadKey } from '@/conversations/threads/threadRecords';
import { useTranslation } from '@/i18n/translation';
import { useDrawerMounted, useDrawerOpen } from '@/navigation/drawer/useDrawerState';
import { useDeletionNote } from '@/sharing/membership/useDeletionNote';
import { BannerSpace } from '@/ui/layout/bannerSpace';
import { SelectionActions } from '@/ui/selection/SelectionActions';
import { SelectionBar } from '@/ui/selection/SelectionBar';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { CallInDrawer } from './CallInDrawer';
import { DockedFrame, SlidingFrame } from './DrawerFrame';
import { DrawerHeader } from './DrawerHeader';
import { DrawerList } from './DrawerList';
import { DrawerSections } from './DrawerSections';
import { threadEntry } from './drawerEntries';
import { restoreOpenSections } from './openSections';
import { restoreOpenFolders } from './projects/useOpenFolders';
import { useProjectMenus } from './projects/useProjectMenus';
import { type ThreadDialog, ThreadMenu } from './threads/ThreadMenu';
import { useThreadActions } from './threads/useThreadActions';
import { useThreadRows } from './threads/useThreadRows';
import { useThreadSelection } from './threads/useThreadSelection';
import { useDrawerData } from './useDrawerData';
import { type DrawerNavigation, useDrawerNavigation } from './useDrawerNavigation';
import { useRenderEntry } from './useRenderEntry';

export function AppDrawer({ docked = false }: { docked?: boolean }) {
  const { user } = useAuth();
  // Hooks must run in the same order on each render, so this one comes before the return for a
  // missing user and has to accept a null id.
  const navigation = useDrawerNavigation(docked, user?.id ?? null);
  const mounted = useDrawerMounted();

  useEffect(() => {
    // Neither restore is awaited, so the drawer can render before the stored sections and folders
    // are known.
    void restoreOpenSections();
    void restoreOpenFolders();
  }, []);

  if (!user) return null;
  // The key remounts the content when the account changes, which drops the open dialog, the
  // selection and a pending deletion of the previous user.
  const content = <DrawerContent key={user.id} user={user} docked={docked} navigation={navigation} />;
  if (docked) return content;
  // A docked drawer is rendered at all times, a sliding one only while the drawer state says it is
  // mounted.
  return mounted && content;
}

type DrawerContentProps = { user: User; docked: boolean; navigation: DrawerNavigation };

/**
 * Holds the subscription to the open state in a component that renders nothing, so a change
 * renders only this part again. Becoming visible verifies the live activity; being hidden calls
 * `onClose`, which ends the selection. A docked drawer counts as shown even when the open state is
 * false.
 */
function DrawerEffects({ docked, onClose }: { docked: boolean; onClose: () => void }) {
  const shown = useDrawerOpen() || docked;
  useEffect(() => {
    if (shown) verifyLiveActivity();
    else onClose();
  }, [shown, onClose]);
  return null;
}

/** Doesn't read the open state, so that opening the drawer doesn't render its list again. */
const DrawerContent = memo(function DrawerContent({ user, docked, navigation }: DrawerContentProps) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const { arranged, projects, openSections, plan, loading, remoteHistory } = useDrawerData(user.id);

  const [dialog, setDialog] = useState<ThreadDialog | null>(null);
  // Null means that no deletion is being asked about. The threads are kept apart from the
  // selection, so ending the selection doesn't empty this list.
  const [toDelete, setToDelete] = useState<readonly ThreadItem[] | null>(null);
  const deletionNote = useDeletionNote((toDelete ?? []).map(({ id }) => String(id)));
  const menus = useProjectMenus(navigation);
  const selection = useThreadSelection(arranged.pickable);
  // `exit` serves three cases: the selection bar is closed, the drawer is hidden, or a deletion is
  // confirmed.
  const { selecting, exit, toggle } = selection;
  const actions = useThreadActions(navigation, user.id);
  // Memoized so that rows get the same object until `actions` or `toggle` changes. `setDialog` is
  // stable and needs no dependency.
  const rowActions = useMemo(
    () => ({
      open: actions.open,
      toggle,
      showMenu: (thread: ThreadItem, anchor: { x: number; y: number }) =>
        setDialog({ kind: 'menu', thread, anchor }),
    }),
    [actions, toggle],
  );
  const rows = useThreadRows({
    userId: user.id,
    shownPlace: navigation.shownPlace,
    menuThread: dialog?.kind === 'menu' ? threadKey(dialog.thread) : null,
    projects,
    checkboxOf: selection.checkboxOf,
    actions: rowActions,
  });

  const renderEntry = useRenderEntry({
    arranged,
    openSections,
    hasProjects: projects.length > 0,
    remoteHistory,
    userId: user.id,
    navigation,
    menus,
    rows,
  });
  // Selection mode lists just the threads that can be picked, without the other entries, and takes
  // precedence over the first load. Outside of it, the list stays empty until the first load is
  // done.
  const entries = useMemo(() => {
    if (selecting) return arranged.pickable.map(threadEntry);
    return loading.isFirstLoad ? [] : arranged.entries;
  }, [selecting, arranged, loading.isFirstLoad]);

  // An open menu of a thread or a project stops the list from scrolling and the panel from being
  // swiped.
  const menuOpen = dialog?.kind === 'menu' || menus.menuProject !== null;
  const panel = (
    <>
      {selecting ? (
        <SelectionBar
          count={selection.picked.length}
          allPicked={selection.allPicked}
          canPickAll={selection.canPickAll}
          onPickAll={selection.pickAll}
          onClose={exit}
          style={styles.selectionBar}
        />
      ) : (
        <DrawerHeader user={user} plan={plan} navigation={navigation} />
      )}
      {!docked && <BannerSpace />}
      {!docked && <CallInDrawer leave={navigation.leave} />}
      <DrawerList
        entries={entries}
        selecting={selecting}
        firstPickTop={selection.firstPickTop}
        loading={loading}
        menuOpen={menuOpen}
        renderEntry={renderEntry}
        header={
          selecting ? null : <DrawerSections navigation={navigation} friendsUnread={arranged.friendsUnread} />
        }
      />
      {selecting && (
        <SelectionActions
          bottom={Math.max(bottom, 12) + 8}
          disabled={selection.picked.length === 0}
          actions={[
            {
              label: t('common.delete'),
              icon: 'trash-outline',
              destructive: true,
              // Only opens the confirmation; nothing is removed yet.
              onPress: () => setToDelete(selection.picked),
            },
          ]}
        />
      )}
    </>
  );

  return (
    <>
      <DrawerEffects docked={docked} onClose={exit} />
      {docked ? <DockedFrame>{panel}</DockedFrame> : <SlidingFrame menuOpen={menuOpen}>{panel}</SlidingFrame>}
      {dialog && (
        <ThreadMenu
          dialog={dialog}
          showDialog={setDialog}
          actions={actions}
          projects={projects}
          startSelecting={selection.start}
        />
      )}
      {menus.sheets}
      <ConfirmSheet
        visible={toDelete !== null}
        title={t('select.deleteChats', { count: toDelete?.length ?? 0 })}
        message={deletionNote}
        confirmLabel={t('common.delete')}
        onClose={() => setToDelete(null)}
        onConfirm={() => {
          // Selection mode ends before the removal starts. `toDelete` still holds the threads,
          // because this callback keeps the value from its own render.
          exit();
          void actions.removeMany(toDelete ?? []);
        }}
      />
    </>
  );
});

const styles = StyleSheet.create({
  selectionBar: { paddingHorizontal: 0, marginHorizontal: -4, gap: 4 },
});
