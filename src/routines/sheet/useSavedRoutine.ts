import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { useToast } from '@/ui/notices/useToast';
import { deleteRoutines, refreshRoutines, routineRunsQueryKey } from '../routineQueries';
import type { Routine } from '../routineRecords';
import { startRun } from '../startRun';
import { routineRefusalText } from '../texts/routinePhrases';
import { useRoutineToggle } from '../useRoutineToggle';
import type { RoutineEditing } from './useRoutineForm';

/** What can be done with an existing routine: run it, switch it on or off, delete it. */
export function useSavedRoutine(
  { saved, setSaved, attempt }: Pick<RoutineEditing, 'saved' | 'setSaved' | 'attempt'>,
  onClose: () => void,
) {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const { toggle, statusOf, forgetChoice, error, clearError } = useRoutineToggle({ inline: true });
  const id = saved?.id ?? '';
  const status = saved?.status;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new status from the server replaces the user's choice
  useEffect(() => forgetChoice(id), [id, status, forgetChoice]);

  const markRunning = (is_running: boolean) =>
    setSaved((newest: Routine | null) => newest && { ...newest, is_running });

  const [startedElsewhere, setStartedElsewhere] = useState(false);
  const isRunning = saved?.is_running === true;
  useEffect(() => {
    if (!isRunning) setStartedElsewhere(false);
  }, [isRunning]);

  // A second press in the same frame would still see the routine as idle.
  const isStarting = useRef(false);

  async function runNow() {
    if (!saved || saved.is_running || isStarting.current) return;
    isStarting.current = true;
    clearError();
    markRunning(true);
    const start = async () => {
      await startRun(saved.id, i18n.language).catch((failure: unknown) => {
        if (readFailure(failure).status !== 409) throw failure;
        setStartedElsewhere(true);
      });
      await Promise.all([
        refreshRoutines(client),
        client.invalidateQueries({ queryKey: routineRunsQueryKey(saved.id) }),
      ]);
    };
    const hasStarted = await attempt(
      start,
      (failure) => routineRefusalText(failure, i18n.language) || t('common.error'),
    );
    if (!hasStarted) markRunning(false);
    isStarting.current = false;
  }

  async function toggleActive(active: boolean) {
    const changed = saved && (await toggle(saved, active));
    if (changed) setSaved(changed);
  }

  async function remove() {
    if (!saved) return;
    onClose();
    const failed = await deleteRoutines(client, [saved]);
    if (failed.length) toast.show(t('common.deleteFailed'), 'error');
  }

  return {
    routine: saved && { ...saved, status: statusOf(saved) },
    runNow,
    toggleActive,
    remove,
    error: startedElsewhere && isRunning ? t('routines.alreadyRunning') : error,
  };
}

export type SavedRoutine = ReturnType<typeof useSavedRoutine>;
