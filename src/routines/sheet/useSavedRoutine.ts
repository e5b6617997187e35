import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { api } from '@/api/api';
import { deleteEach } from '@/cache/deleteEach';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { useToast } from '@/ui/toast/useToast';
import { dropRoutines, ROUTINE_FAMILIES, refreshRoutines, routineRunsQueryKey } from '../routineQueries';
import type { Routine } from '../routineRecords';
import { routineLimitText } from '../texts/routinePhrases';
import { useRoutineToggle } from '../useRoutineToggle';
import type { RoutineEditing } from './useRoutineForm';

/** What can be done with a saved routine beside editing it. */
export function useSavedRoutine(
  { saved, setSaved, attempt }: Pick<RoutineEditing, 'saved' | 'setSaved' | 'attempt'>,
  onClose: () => void,
) {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const { toggle, statusOf, forget, error, clearError } = useRoutineToggle({ inline: true });
  const id = saved?.id ?? '';
  const status = saved?.status;
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever the server says anew counts.
  useEffect(() => forget(id), [id, status, forget]);

  /** Shown as running from the press on, until a newer copy tells. */
  const markRunning = (is_running: boolean) =>
    setSaved((newest: Routine | null) => newest && { ...newest, is_running });

  // A second press in the same frame still sees the routine at rest.
  const isStarting = useRef(false);

  async function runNow() {
    if (!saved || saved.is_running || isStarting.current) return;
    isStarting.current = true;
    clearError();
    markRunning(true);
    const begin = async () => {
      await api.runScheduleNow(saved.id);
      await Promise.all([
        refreshRoutines(client),
        client.invalidateQueries({ queryKey: routineRunsQueryKey(saved.id) }),
      ]);
    };
    const begun = await attempt(begin, (failure) => {
      const limit = routineLimitText(failure, i18n.language);
      if (limit) return limit;
      return t(readFailure(failure).status === 409 ? 'routines.alreadyRunning' : 'common.error');
    });
    if (!begun) markRunning(false);
    isStarting.current = false;
  }

  async function toggleActive(active: boolean) {
    const changed = saved && (await toggle(saved, active));
    if (changed) setSaved(changed);
  }

  async function remove() {
    if (!saved) return;
    onClose();
    const left = await deleteEach(client, [saved], {
      edits: [dropRoutines(new Set([saved.id]))],
      deleteOne: (routine) => api.deleteSchedule(routine.id),
      renew: ROUTINE_FAMILIES,
    });
    if (left.length) toast.show(t('common.deleteFailed'), 'error');
  }

  return {
    /** As it is shown: with what was just chosen. */
    routine: saved && { ...saved, status: statusOf(saved) },
    runNow,
    toggleActive,
    remove,
    error,
  };
}

export type SavedRoutine = ReturnType<typeof useSavedRoutine>;
