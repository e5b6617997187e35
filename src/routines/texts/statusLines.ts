import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { joinWithDots } from '@/lib/joinWithDots';
import { upperFirst } from '@/lib/upperFirst';
import { isOnce, lastRunAtOf, lastStatusOf, type Routine, type RoutineRun } from '../routineRecords';
import { cadenceText } from './cadence';
import { blockedWord } from './routinePhrases';
import { formatRoutineTime, onceWhen, routineWhen } from './routineTimes';

const TONES = {
  running: 'active',
  needs_user: 'attention',
  failed: 'danger',
  blocked: 'attention',
  done: 'muted',
  paused: 'muted',
  planned: 'normal',
} as const;

type RoutineState = keyof typeof TONES;
export type RoutineTone = (typeof TONES)[RoutineState];
export type StatusLine = { text: string; tone: RoutineTone };

function stateOf(routine: Routine): RoutineState {
  if (routine.is_running) return 'running';
  const lastStatus = lastStatusOf(routine);
  if (lastStatus === 'needs_user' || lastStatus === 'failed') return lastStatus;
  // The last run ended, but couldn't check what it should.
  if (routine.last_run?.reason === 'blocked') return 'blocked';
  return routine.status === 'done' || routine.status === 'paused' ? routine.status : 'planned';
}

const stateTextOf = (state: Exclude<RoutineState, 'planned'>, t: Translate, language: UiLanguage) =>
  state === 'blocked' ? blockedWord(language) : t(`routines.${state}`);

const cadenceOf = ({ schedule, timezone }: Routine, t: Translate, language: UiLanguage) =>
  cadenceText(schedule, t, language, timezone);

const isFrequent = ({ schedule }: Routine) => schedule?.every === 'minute' || schedule?.every === 'hour';

const nextAt = ({ next_run_at, timezone }: Routine, language: UiLanguage) =>
  formatRoutineTime(next_run_at, language, timezone);

function onceNext({ next_run_at, schedule, timezone }: Routine, language: UiLanguage) {
  return next_run_at
    ? routineWhen(next_run_at, language, timezone)
    : onceWhen(schedule?.at, language, timezone);
}

function cardText(routine: Routine, state: RoutineState, t: Translate, language: UiLanguage): string {
  const isOneTime = isOnce(routine.schedule ?? {});
  if (state === 'planned') {
    if (isOneTime) return onceNext(routine, language) || cadenceOf(routine, t, language);
    const next = routineWhen(routine.next_run_at, language, routine.timezone, {
      time: isFrequent(routine),
      bareToday: true,
    });
    return joinWithDots(
      cadenceOf(routine, t, language),
      next ? t('routines.next', { time: next }) : t('routines.noNextRun'),
    );
  }
  const stateText = stateTextOf(state, t, language);
  if (state === 'running') return joinWithDots(stateText, !isOneTime && cadenceOf(routine, t, language));
  if (state === 'paused') {
    return joinWithDots(stateText, isOneTime ? onceNext(routine, language) : cadenceOf(routine, t, language));
  }
  return joinWithDots(stateText, routineWhen(lastRunAtOf(routine), language, routine.timezone));
}

/** For cards in a list: "Weekdays 07:30 · next tomorrow". */
export function routineCardLine(routine: Routine, t: Translate, language: UiLanguage): StatusLine {
  const state = stateOf(routine);
  return { text: upperFirst(cardText(routine, state, t, language)), tone: TONES[state] };
}

/** For the routine's own page: "Next run Jan 5, 07:30". */
export function routineCardStatus(routine: Routine, t: Translate, language: UiLanguage): StatusLine {
  const state = stateOf(routine);
  if (state !== 'planned') return { text: stateTextOf(state, t, language), tone: TONES[state] };
  const time = nextAt(routine, language);
  return {
    text: time ? t('routines.nextRunAt', { time }) : t('routines.noNextRun'),
    tone: TONES[state],
  };
}

export function routineFooter(routine: Routine, t: Translate, language: UiLanguage): string {
  if (routine.status === 'paused' || routine.status === 'done') return t(`routines.${routine.status}`);
  const next = nextAt(routine, language);
  return next ? `${t('routines.nextRun')} ${next}` : t('routines.noNextRun');
}

export const runStatusText = (status: string, t: Translate) =>
  t(`routines.${status}`, { defaultValue: status.replaceAll('_', ' ') });

/** The name by which the texts and icons of runs are found. */
export const runStatus = ({ status }: RoutineRun) => (status === 'done' ? 'success' : (status ?? ''));

/** The run was meant for the user's computer, which couldn't be reached. */
export const ranInCloud = ({ location_used, reason }: RoutineRun) =>
  location_used === 'cloud' && (reason === 'device_offline' || reason === 'relay_timeout');
