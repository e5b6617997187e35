import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { timestampMillis } from '@/lib/timestamps';
import { lastStatusOf, type Routine } from '../routineRecords';
import { formatRoutineTime } from '../texts/routineTimes';

const nextRunOf = ({ next_run_at }: Routine) => timestampMillis(next_run_at) || Number.MAX_SAFE_INTEGER;

const byRank = (rank: (routine: Routine) => number) => (a: Routine, b: Routine) =>
  rank(a) - rank(b) || nextRunOf(a) - nextRunOf(b);

/** Whether a routine goes on: what is paused or over lies below the fold. */
export const routineLive = (routine: Routine) =>
  routine.status === 'active' || routine.is_running === true || lastStatusOf(routine) === 'needs_user';

const urgency = (status: string) => ['needs_user', 'failed'].indexOf(status);

/** As the list shows them: what needs somebody, what failed, then by the next run. */
export const inListOrder = (routines: readonly Routine[]): readonly Routine[] =>
  [...routines].sort(
    byRank((routine) => {
      const urgent = urgency(lastStatusOf(routine));
      if (urgent >= 0) return urgent;
      const settled = ['active', 'paused'].indexOf(routine.status ?? '');
      return settled < 0 ? 4 : 2 + settled;
    }),
  );

/** Those that may still run, the urgent ones first. */
export const watchedRoutines = (routines: readonly Routine[]): readonly Routine[] =>
  routines
    .filter(({ status }) => status !== 'done')
    .sort(
      byRank(({ status, last_run }) => {
        const urgent = urgency(last_run?.status ?? '');
        if (urgent >= 0) return urgent;
        return status === 'paused' ? 3 : 2;
      }),
    );

/** "all", "failed" for those whose last run failed, or a status of routines. */
export const filterRoutines = (routines: readonly Routine[], filter = 'all'): readonly Routine[] =>
  filter === 'all'
    ? routines
    : routines.filter((one) => (filter === 'failed' ? lastStatusOf(one) : one.status) === filter);

/** How many there are, and when the first of them runs. */
export function routineOverview(routines: readonly Routine[], t: Translate, language: UiLanguage) {
  const [first] = routines
    .filter((one) => one.status === 'active' && timestampMillis(one.next_run_at))
    .sort((a, b) => nextRunOf(a) - nextRunOf(b));
  return {
    count: routines.length,
    nextRun: first
      ? `${t('routines.nextRun')} ${formatRoutineTime(first.next_run_at, language, first.timezone)}`
      : '',
  };
}
