/*
 * Turns the server's pulse into what the page shows: agenda lists, visible cards, their texts and
 * the routes they open. `agendaOf` and `shownCards` split a pulse, while the other functions
 * mostly take a single entry or card from it. Fields of the pulse may be missing, so each function
 * supplies its own fallback, and none of them changes its input.
 */
import type { AgendaEntry, PulseCard, TodayPulse } from '@/api/endpoints/work/today';
import { cloudScreenRoute } from '@/computers/computerRoutes';
import { type DateFields, dateFormatter, MONTH_AND_DAY } from '@/i18n/dateFormatters';
import { weekdayName } from '@/i18n/days';
import type { UiLanguage } from '@/i18n/languages';
import { inLocalTimeZone } from '@/i18n/localClock';
import type { Translate } from '@/i18n/translation';
import { joinWithDots } from '@/lib/joinWithDots';
import { upperFirst } from '@/lib/upperFirst';
import type { Route, RouteParams } from '@/navigation/openRoutes';
import { messageToPlainText } from '@/render/plain-text/messageToPlainText';
import { blockedWord } from '../texts/routinePhrases';
import { routineWhen } from '../texts/routineTimes';
import type { TodayTexts } from './todayTexts';

export type { AgendaEntry, PulseCard, TodayPulse };

/** Results of routines are shown in the agenda instead. */
export const shownCards = (pulse?: TodayPulse): readonly PulseCard[] =>
  (pulse?.cards ?? []).filter(({ kind }) => kind !== 'task_run');

/**
 * `needs` wait for the user, `items` are results of routines, `upcoming` are the next runs, and `quiet` counts runs
 * that found nothing new.
 */
export function agendaOf(pulse?: TodayPulse) {
  // A pulse that hasn't loaded and one without an agenda are treated alike: both give empty lists
  // and a count of 0.
  const { needs, items, upcoming, quiet } = pulse?.agenda ?? {};
  const agenda = {
    needs: needs ?? [],
    items: items ?? [],
    upcoming: upcoming ?? [],
    quiet: quiet?.count ?? 0,
  };
  // Quiet runs count as content, so an agenda with nothing but `quiet` 2 isn't empty.
  const count = agenda.needs.length + agenda.items.length + agenda.upcoming.length + agenda.quiet;
  return { ...agenda, isEmpty: count === 0 };
}

/**
 * The first card of one of these kinds ends the notice that suggestions are being written.
 */
const AI_CARD_KINDS = new Set(['followup', 'memory', 'topic']);

/** Whether the server is still writing the day's first suggestions. To-dos and events may be there already. */
export const isWritingCards = (pulse?: TodayPulse) =>
  pulse?.generating === true && !shownCards(pulse).some(({ kind }) => AI_CARD_KINDS.has(kind ?? ''));

/**
 * Returns '' for other kinds and for a to-do without a task. Callers use this as the test for
 * whether a card can be closed as a to-do.
 */
export const todoIdOf = ({ kind, source }: PulseCard) => (kind === 'todo' && source?.task_id) || '';

export function cardTexts({ kind, body, items }: PulseCard, { kinds }: TodayTexts) {
  // Either part may be missing; trimming removes the space it leaves, so an item with only the
  // title "Tea" gives "Tea".
  const listed = items?.map(({ when, cadence, title }) => `${when || cadence || ''} ${title ?? ''}`.trim());
  // A to-do has no `meta`; its kind ends the line instead, but only when no items are listed. An
  // empty `items` array counts as none and falls back to the body.
  if (kind === 'todo')
    return { line: joinWithDots(...(listed?.length ? listed : [body, kinds.todo])), meta: '' };
  // A kind that isn't named here gets an empty label rather than `undefined`.
  const meta =
    kind === 'followup' || kind === 'calendar' || kind === 'memory' || kind === 'topic' ? kinds[kind] : '';
  return { line: joinWithDots(...(listed?.length ? listed : [body])), meta };
}

export type AgendaList = 'needs' | 'items' | 'upcoming';

/** More characters than fit into the two visible lines. */
const MAX_EXCERPT_LENGTH = 500;

export function entryTexts(
  entry: AgendaEntry,
  list: AgendaList,
  { t, language, copy }: { t: Translate; language: UiLanguage; copy: TodayTexts },
) {
  const when = upperFirst(routineWhen(entry.at, language, undefined, { bareToday: true }));
  const title = entry.title ?? '';
  // Next runs have no result yet, so they return early with just a time and, unless they run once,
  // their cadence.
  if (list === 'upcoming') {
    const time = entry.running ? t('routines.running') : when;
    return { title, time, note: '', status: '', text: (!entry.once && entry.cadence) || '' };
  }
  // Other states get no word of their own.
  const state =
    (entry.state === 'failed' && t('routines.failed')) ||
    (entry.state === 'blocked' && blockedWord(language));
  // The count is shown only for results and only from 2 upwards. The text is cut before it is
  // converted, so a very long result isn't processed in full, and what remains may be shorter than
  // 500 characters.
  return {
    title,
    time: when,
    note: list === 'items' && (entry.count ?? 0) > 1 ? copy.times(entry.count ?? 0) : '',
    status: joinWithDots(state, entry.paused && t('routines.paused')),
    text: messageToPlainText((entry.text ?? '').slice(0, MAX_EXCERPT_LENGTH))
      .replace(/\s+/g, ' ')
      .trim(),
  };
}

/**
 * Prefers the message, then the run, then the chat without a focus. A message is used only if its
 * id starts with `sched:`; with the id "17" and a run "r", the chat opens at the run. Without a
 * conversation there is no route.
 */
export function chatOfEntry({ conversation_id: id, message_id, run_id }: AgendaEntry): Route | null {
  if (!id) return null;
  const chat = (focus: RouteParams = {}): Route => ({ pathname: '/chat/[id]', params: { id, ...focus } });
  if (message_id?.startsWith('sched:')) return chat({ focusMsg: message_id });
  return run_id ? chat({ focusRun: run_id }) : chat();
}

/** Returns the page where a run waits for the user; null if that is the routine's own page. */
export function waitingPageRoute(entry: AgendaEntry): Route | null {
  // A screen without a conversation falls through to the last line and gives null, because its
  // handle isn't "reply".
  if (entry.handle === 'screen' && entry.conversation_id) {
    return cloudScreenRoute(entry.conversation_id, { asConversation: true });
  }
  return entry.handle === 'reply' ? chatOfEntry(entry) : null;
}

const DAY_OF_WEEK: DateFields = { ...MONTH_AND_DAY, weekday: 'short' };

/** Returns a text such as "Mon, Jan 5", "1月5日 周一" or "1月5日(月)". */
export function dateLine(now: Date, language: UiLanguage): string {
  // If there is no formatter for the language, the line is empty.
  if (!language.startsWith('zh')) return upperFirst(dateFormatter(language, DAY_OF_WEEK)?.format(now) ?? '');
  const localNow = inLocalTimeZone(now);
  // `getMonth` counts from 0, so January gives 0 + 1 = 1. `weekdayName` is given the original
  // `now`, not `localNow`.
  return `${localNow.getMonth() + 1}月${localNow.getDate()}日 ${weekdayName(now, language)}`;
}
