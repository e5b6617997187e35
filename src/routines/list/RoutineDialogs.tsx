/*
 * Shows the menu of one routine and the confirmations for deleting one or several. The parent owns
 * `dialog`, a single value, so at most one of the three sheets is visible. Menu items either act
 * at once through `useRoutineActions`, call the parent, or replace the menu with the deletion
 * sheet. Both confirmations end in `deleteRoutines`.
 */
import { useTranslation } from '@/i18n/translation';
import { SELECT_ICON } from '@/ui/icons/menuIcons';
import type { MenuItem } from '@/ui/menu/menuItems';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import type { Routine } from '../routineRecords';
import { useRoutineActions } from './useRoutineActions';

/**
 * The deletion of selected routines carries no routine, because its list comes from
 * `selectedRoutines`.
 */
export type RoutineDialog =
  { kind: 'menu' | 'deletion'; routine: Routine } | { kind: 'deletion of selected' };

type RoutineDialogsProps = {
  dialog: RoutineDialog | null;
  setDialog: (dialog: RoutineDialog | null) => void;
  selectedRoutines: readonly Routine[];
  onOpen: (routine: Routine) => void;
  onSelect: (routine: Routine) => void;
  /** Called before the routines are deleted. */
  onDelete: (routines: readonly Routine[]) => void;
};

export function RoutineDialogs({
  dialog,
  setDialog,
  selectedRoutines,
  onOpen,
  onSelect,
  onDelete,
}: RoutineDialogsProps) {
  const { t } = useTranslation();
  const { busy, run, setStatus, remove } = useRoutineActions();
  // Null when the dialog is closed or concerns the selection; the menu then has no items and the
  // titles are empty.
  const routine = dialog && 'routine' in dialog ? dialog.routine : null;
  const close = () => setDialog(null);
  const deleteRoutines = (routines: readonly Routine[]) => {
    // Comes first, so the parent can react while the routines still exist. It is called for an
    // empty selection too, whereas `remove` is skipped.
    onDelete(routines);
    if (routines.length) void remove(routines);
  };

  // Offers the opposite of the current state: "active" can be paused, and other states can be
  // resumed. Finished routines don't get this item.
  const switchItem = (routine: Routine): MenuItem => {
    const isActive = routine.status === 'active';
    return {
      label: t(isActive ? 'routines.pause' : 'routines.resume'),
      icon: isActive ? 'pause-outline' : 'play-outline',
      disabled: busy,
      onPress: () => void setStatus(routine, isActive ? 'paused' : 'active'),
    };
  };
  const menuItems = (routine: Routine): MenuItem[] => [
    {
      label: t(routine.is_running ? 'routines.running' : 'routines.runNow'),
      icon: 'play-outline',
      disabled: busy || routine.is_running === true,
      onPress() {
        // Opening the page waits for the menu to close, but the run on the next line starts
        // without waiting.
        afterSheetClose(() => onOpen(routine));
        void run(routine);
      },
    },
    ...(routine.status === 'done' ? [] : [switchItem(routine)]),
    { label: t('select.start'), icon: SELECT_ICON, onPress: () => onSelect(routine) },
    {
      label: t('common.delete'),
      icon: 'trash-outline',
      destructive: true,
      // The menu and the confirmation are separate sheets, so the second is requested after the
      // first has closed.
      onPress: () => afterSheetClose(() => setDialog({ kind: 'deletion', routine })),
    },
  ];

  return (
    <>
      <SheetMenu
        visible={dialog?.kind === 'menu'}
        title={routine?.title ?? ''}
        items={routine ? menuItems(routine) : []}
        onClose={close}
      />
      <ConfirmSheet
        visible={dialog?.kind === 'deletion'}
        title={t('routines.deleteConfirm')}
        message={routine?.title ?? ''}
        messageLines={2}
        confirmLabel={t('common.delete')}
        onClose={close}
        onConfirm={() => routine && deleteRoutines([routine])}
      />
      <ConfirmSheet
        visible={dialog?.kind === 'deletion of selected'}
        title={t('select.deleteTasks', { count: selectedRoutines.length })}
        confirmLabel={t('common.delete')}
        onClose={close}
        onConfirm={() => deleteRoutines(selectedRoutines)}
      />
    </>
  );
}
