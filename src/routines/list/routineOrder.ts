import { timestampMillis } from '@/lib/timestamps';
import { lastStatusOf, type Routine } from '../routineRecords';

const nextRunOf = ({ next_run_at }: Routine) => timestampMillis(next_run_at) || Number.MAX_SAFE_INTEGER;

const byRank = (rank: (routine: Routine) => number) => (a: Routine, b: Routine) =>
  rank(a) - rank(b) || nextRunOf(a) - nextRunOf(b);

/** Whether the list always shows the routine. Others are collapsed. */
export const routineLive = (routine: Routine) =>
  routine.status === 'active' || routine.is_running === true || lastStatusOf(routine) === 'needs_user';

const urgency = (status: string) => ['needs_user', 'failed'].indexOf(status);

export const inListOrder = (routines: readonly Routine[]): readonly Routine[] =>
  [...routines].sort(
    byRank((routine) => {
      const urgent = urgency(lastStatusOf(routine));
      if (urgent >= 0) return urgent;
      const settled = ['active', 'paused'].indexOf(routine.status ?? '');
      return settled < 0 ? 4 : 2 + settled;
    }),
  );
