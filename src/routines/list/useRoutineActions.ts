/*
 * Gives components the actions on routines: start a run, switch between active and paused, and
 * delete. Starting and switching go through `runAction`, which allows one at a time and turns a
 * failure into a toast. Deletion takes its own path and reports how many routines were left over.
 */
import { useQueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { CacheEdit } from '@/cache/optimistic';
import { optimistic } from '@/cache/optimistic';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { useToast } from '@/ui/notices/useToast';
import { deleteRoutines, editRoutine, ROUTINE_QUERY_KEYS, routineRunsQueryKey } from '../routineQueries';
import type { Routine } from '../routineRecords';
import { startRun } from '../startRun';
import { routineRefusalText } from '../texts/routinePhrases';

export function useRoutineActions() {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  const { busy, run: runOneAtATime } = useOneAtATime();

  // The runs of this routine have a key of their own outside `ROUTINE_QUERY_KEYS`, so it is added
  // here. Failures are caught inside, so callers needn't handle a rejected request.
  const runAction = ({ id }: Routine, edits: readonly CacheEdit[], request: () => Promise<unknown>) =>
    runOneAtATime(async () => {
      try {
        await optimistic(client, edits, request, [...ROUTINE_QUERY_KEYS, routineRunsQueryKey(id)]);
      } catch (failure) {
        // 409 is the HTTP status for a conflict and is shown as "already running", but only if
        // `routineRefusalText` gives no text of its own.
        const isRunning = readFailure(failure).status === 409;
        const text = routineRefusalText(failure, language);
        toast.show(text || t(isRunning ? 'routines.alreadyRunning' : 'common.error'), 'error');
      }
    });

  return {
    busy,
    run: (routine: Routine) =>
      runAction(routine, editRoutine(routine.id, { is_running: true }), () => startRun(routine.id, language)),
    setStatus: (routine: Routine, status: 'active' | 'paused') =>
      runAction(routine, editRoutine(routine.id, { status }), () =>
        api.patchSchedule(routine.id, { status }, language),
      ),
    /** Not through `runOneAtATime`, which would skip a confirmed deletion while another action is running. */
    async remove(routines: readonly Routine[]) {
      // Failures come back as a list instead of being thrown. If 2 of 3 deletions fail, the toast
      // counts 2; for a single routine the text needs no count.
      const failed = await deleteRoutines(client, routines);
      const text =
        routines.length === 1 ? t('common.deleteFailed') : t('select.failed', { count: failed.length });
      if (failed.length) toast.show(text, 'error');
    },
  };
}
