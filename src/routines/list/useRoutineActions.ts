import { useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { api } from '@/api/api';
import { deleteEach, unlessGone } from '@/cache/deleteEach';
import type { CacheEdit } from '@/cache/optimistic';
import { optimistic } from '@/cache/optimistic';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { useToast } from '@/ui/toast/useToast';
import { dropRoutines, editRoutine, ROUTINE_FAMILIES, routineRunsQueryKey } from '../routineQueries';
import type { Routine } from '../routineRecords';
import { routineLimitText } from '../texts/routinePhrases';

/** What the list does with its routines: one action at a time, shown before the server answers. */
export function useRoutineActions() {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  const running = useRef(false);
  const [busy, setBusy] = useState(false);

  async function act({ id }: Routine, edits: readonly CacheEdit[], call: () => Promise<unknown>) {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    try {
      await optimistic(client, edits, call, [...ROUTINE_FAMILIES, routineRunsQueryKey(id)]);
    } catch (failure) {
      const isRunning = readFailure(failure).status === 409;
      const text = routineLimitText(failure, language);
      toast.show(text || t(isRunning ? 'routines.alreadyRunning' : 'common.error'), 'error');
    } finally {
      running.current = false;
      setBusy(false);
    }
  }

  return {
    busy,
    run: (routine: Routine) =>
      act(routine, editRoutine(routine.id, { is_running: true }), () => api.runScheduleNow(routine.id)),
    setStatus: (routine: Routine, status: 'active' | 'paused') =>
      act(routine, editRoutine(routine.id, { status }), () =>
        api.patchSchedule(routine.id, { status }, language),
      ),
    remove: (routine: Routine) =>
      act(routine, [dropRoutines(new Set([routine.id]))], () =>
        api.deleteSchedule(routine.id).catch(unlessGone),
      ),

    async removeMany(routines: readonly Routine[]) {
      const left = await deleteEach(client, routines, {
        edits: [dropRoutines(new Set(routines.map(({ id }) => id)))],
        deleteOne: ({ id }) => api.deleteSchedule(id),
        renew: ROUTINE_FAMILIES,
      });
      if (left.length) toast.show(t('select.failed', { count: left.length }), 'error');
    },
  };
}
