/*
 * Mounts the routine list and its sheet as hooks only and publishes their latest results in
 * `shown`, which callers read instead of a screen. `Page` polls the list and mounts a `Sheet` for
 * the id in `openId`; opening and closing set that id, and rendering does the rest. `shown.sheet`
 * is replaced on each render of the sheet, so it must be read afresh after an await.
 */
import { useQuery } from '@tanstack/react-query';
import { createElement, useEffect } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { createStore } from '@/lib/store';
import { useRoutineActions } from '@/routines/list/useRoutineActions';
import { ROUTINES_POLL_MS, routinesQuery } from '@/routines/routineQueries';
import type { Routine } from '@/routines/routineRecords';
import type { RoutineTask } from '@/routines/sheet/routineForm';
import { type RoutineEditing, useRoutineForm } from '@/routines/sheet/useRoutineForm';
import { type SavedRoutine, useSavedRoutine } from '@/routines/sheet/useSavedRoutine';
import { createToasts } from '@/ui/notices/toasts';
import { ToastContext } from '@/ui/notices/useToast';
import { until } from '../test/accountClient';
import { showWithoutViews } from './showWithoutViews';

// The list of routines and its sheet, without views. Each app loads this module anew.

const LANGUAGE = 'en';

type Shown = {
  list: readonly Routine[];
  actions: ReturnType<typeof useRoutineActions> | null;
  sheet: (RoutineEditing & { existing: SavedRoutine }) | null;
};
export const shown: Shown = { list: [], actions: null, sheet: null };

const openId = createStore('');

function Sheet({ task }: { task: RoutineTask }) {
  const editing = useRoutineForm(task, closeSheet);
  shown.sheet = { ...editing, existing: useSavedRoutine(editing, closeSheet) };
  // `openSheet` waits for this reset before it opens the next sheet; without it the old sheet
  // would be handed out.
  useEffect(
    () => () => {
      shown.sheet = null;
    },
    [],
  );
  return null;
}

function Page() {
  const { data = [] } = useQuery({ ...routinesQuery(LANGUAGE), refetchInterval: ROUTINES_POLL_MS });
  shown.list = data;
  shown.actions = useRoutineActions();
  const id = openId.use();
  // An id that is no longer in the list gives no task, so the sheet of a vanished routine
  // unmounts.
  const task = id === 'new' ? id : data.find((routine) => routine.id === id);
  return task ? createElement(Sheet, { key: id, task }) : null;
}

/** Returns a function that closes the screen. */
export function showRoutines(): () => void {
  const toasts = createToasts();
  const page = createElement(ToastContext, { value: toasts }, createElement(Page));
  const hide = showWithoutViews(queryClient, page);
  return () => {
    hide();
    toasts.close();
  };
}

export const closeSheet = () => openId.set('');

/** Opens the sheet of a routine, or of a new one. Returns nothing when the routine is gone. */
export async function openSheet(id: string) {
  // Setting the same id again would not remount the sheet, so it is closed first and its end
  // awaited.
  closeSheet();
  await until(() => !shown.sheet);
  openId.set(id);
  return until(() => shown.sheet, 500).catch(() => null);
}

export const savedRoutines = () => api.listSchedules(LANGUAGE);
