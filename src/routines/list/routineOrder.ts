import { timestampMillis } from '@/lib/timestamps';
import { lastStatusOf, type Routine } from '../routineRecords';

const nextRunOf = ({ next_run_at }: Routine) => timestampMillis(next_run_at) || Number.MAX_SAFE_INTEGER;

/** Lower ranks come first; within a rank, the routine that runs next. */
const byRank = (rank: (routine: Routine) => number) => (a: Routine, b: Routine) =>
  rank(a) - rank(b) || nextRunOf(a) - nextRunOf(b);

/** Whether the list always shows the routine. Others are collapsed. */
export const routineLive = (routine: Routine) =>
  routine.status === 'active' || routine.is_running === true || lastStatusOf(routine) === 'needs_user';

export const sortedRoutines = (routines: readonly Routine[]): readonly Routine[] =>
  [...routines].sort(
    byRank((routine) => {
      const lastStatus = lastStatusOf(routine);
      if (lastStatus === 'needs_user') return 0;
      if (lastStatus === 'failed') return 1;
      if (routine.status === 'active') return 2;
      return routine.status === 'paused' ? 3 : 4;
    }),
  );
