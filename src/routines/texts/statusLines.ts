import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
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
  const last = lastStatusOf(routine);
  if (last === 'needs_user' || last === 'failed') return last;
  if (routine.last_run?.reason === 'blocked') return 'blocked';
  return routine.status === 'done' || routine.status === 'paused' ? routine.status : 'planned';
}

const wordOf = (state: Exclude<RoutineState, 'planned'>, t: Translate, language: UiLanguage) =>
  state === 'blocked' ? blockedWord(language) : t(`routines.${state}`);

const joined = (...parts: readonly (string | false)[]) => parts.filter(Boolean).join(' · ');

const cadenceOf = ({ schedule, timezone }: Routine, t: Translate, language: UiLanguage) =>
  cadenceText(schedule, t, language, timezone);

const isFrequent = ({ schedule }: Routine) => schedule?.every === 'minute' || schedule?.every === 'hour';

const nextAt = ({ next_run_at, timezone }: Routine, language: UiLanguage, dateOnly = false) =>
  formatRoutineTime(next_run_at, language, timezone, dateOnly);

function onceNext({ next_run_at, schedule, timezone }: Routine, language: UiLanguage) {
  return next_run_at
    ? routineWhen(next_run_at, language, timezone)
    : onceWhen(schedule?.at, language, timezone);
}

function cardText(routine: Routine, state: RoutineState, t: Translate, language: UiLanguage): string {
  const once = isOnce(routine.schedule ?? {});
  if (state === 'planned') {
    if (once) return onceNext(routine, language) || cadenceOf(routine, t, language);
    const next = routineWhen(routine.next_run_at, language, routine.timezone, {
      time: isFrequent(routine),
      bareToday: true,
    });
    return joined(
      cadenceOf(routine, t, language),
      next ? t('routines.next', { time: next }) : t('routines.noNextRun'),
    );
  }
  const word = wordOf(state, t, language);
  if (state === 'running') return joined(word, !once && cadenceOf(routine, t, language));
  if (state === 'paused') {
    return joined(word, once ? onceNext(routine, language) : cadenceOf(routine, t, language));
  }
  return joined(word, routineWhen(lastRunAtOf(routine), language, routine.timezone));
}

export function routineCardLine(routine: Routine, t: Translate, language: UiLanguage): StatusLine {
  const state = stateOf(routine);
  return { text: upperFirst(cardText(routine, state, t, language)), tone: TONES[state] };
}

export function routineCardStatus(routine: Routine, t: Translate, language: UiLanguage): StatusLine {
  const state = stateOf(routine);
  if (state !== 'planned') return { text: wordOf(state, t, language), tone: TONES[state] };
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

export const runWord = (status: string, t: Translate) =>
  t(`routines.${status}`, { defaultValue: status.replaceAll('_', ' ') });

export const runStatus = ({ status }: RoutineRun) => (status === 'done' ? 'success' : (status ?? ''));

export const ranInCloud = ({ location_used, reason }: RoutineRun) =>
  location_used === 'cloud' && (reason === 'device_offline' || reason === 'relay_timeout');
