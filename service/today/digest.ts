/*
 * Builds what one account sees for today from the shared state: an agenda of routine runs and a
 * list of cards. Both functions only read the state, pick the account's items and shape them for
 * the reader's language and time zone. Dismissed items are left out by comparing the id built here
 * with the one stored for the current day, so changing the form of an id would bring them back.
 */
import { DateTime } from 'luxon';
import { DAY } from '../core/time';
import type { State } from '../features';
import type { Routine, Run } from '../routines/state';
import { cadenceWords, digestWords, dueWords, type Reader } from './digestWords';

const MOST_UPCOMING = 3;

/** The current date in the user's time zone: dismissed items return the next day. */
export const dayIn = (zone: string) => DateTime.now().setZone(zone).toISODate() ?? '';

const instant = (at: number) => new Date(at).toISOString();

/**
 * Failure comes before the reason, so a failed run with the reason `blocked` is still `failed`.
 * Other statuses don't show here: they give `done` unless blocked.
 */
function stateOf({ status, reason }: Run) {
  if (status === 'failed') return status;
  return reason === 'blocked' ? reason : 'done';
}

const runEntry = (routine: Routine, run: Run) => ({
  id: `run:${run.id}`,
  title: routine.title,
  at: instant(run.startedAt),
  text: run.error ?? run.output,
  state: stateOf(run),
  paused: routine.status === 'paused',
  conversation_id: run.conversationId,
  message_id: run.messageId,
  run_id: run.id,
  task_id: routine.id,
});

export function agendaOf(
  { routines: { routines, runs }, today: { dismissed, quietChecks } }: State,
  accountId: string,
  reader: Reader,
) {
  const isShown = ({ id }: { id: string }) =>
    !dismissed.some((one) => one.accountId === accountId && one.id === id && one.day === dayIn(reader.zone));
  const own = routines.filter((one) => one.accountId === accountId);
  const ended = own.flatMap((routine) => {
    const all = runs.filter((run) => run.routineId === routine.id && run.status !== 'running');
    // Takes the first match as the latest run, which relies on `runs` being ordered from newest to
    // oldest.
    const [last] = all;
    // The count covers just the last `DAY`, so it can be 0 while an older run is still shown. A
    // routine without an ended run gives no entry.
    const recent = all.filter(({ startedAt }) => startedAt > Date.now() - DAY);
    return last ? [{ run: last, entry: runEntry(routine, last), count: recent.length }] : [];
  });
  ended.sort((a, b) => b.run.startedAt - a.run.startedAt);
  const next = own.flatMap((routine) => (routine.nextRunAt ? [{ routine, at: routine.nextRunAt }] : []));
  next.sort((a, b) => a.at - b.at);
  // The latest run of a routine lands in either `needs` or `items`, depending on its status.
  // Dismissal applies to these two; `upcoming` isn't filtered by it.
  return {
    needs: ended
      .filter(({ run }) => run.status === 'needs_user')
      .map(({ run, entry }) => ({ ...entry, handle: run.handle }))
      .filter(isShown),
    items: ended
      .filter(({ run }) => run.status !== 'needs_user')
      .map(({ entry, count }) => ({ ...entry, count }))
      .filter(isShown),
    upcoming: next.slice(0, MOST_UPCOMING).map(({ routine, at }) => ({
      id: `next:${routine.id}`,
      title: routine.title,
      at: instant(at),
      running: runs.some((run) => run.routineId === routine.id && run.status === 'running'),
      once: routine.schedule.kind === 'once',
      cadence: cadenceWords(routine.schedule, reader.language),
      task_id: routine.id,
    })),
    quiet: { count: quietChecks.find((one) => one.accountId === accountId)?.count ?? 0 },
  };
}

export function cardsOf(
  { today: { todos, events, cards, dismissed } }: State,
  accountId: string,
  reader: Reader,
) {
  const isOwn = (one: { accountId: string }) => one.accountId === accountId;
  const isShown = ({ id }: { id: string }) =>
    !dismissed.some((one) => isOwn(one) && one.id === id && one.day === dayIn(reader.zone));
  // `endAt` carries no zone and is read as UTC through the added `Z`. An event that has begun
  // stays until it ends. Sorting compares `startAt` as text, which fits the order in time only if
  // the values share one format.
  const coming = events
    .filter((one) => isOwn(one) && Date.parse(`${one.endAt}Z`) > Date.now())
    .sort((a, b) => a.startAt.localeCompare(b.startAt));
  return [
    ...todos
      .filter((one) => isOwn(one) && one.status === 'pending')
      .map(({ id, title, dueAt }) => ({
        id: `todo:${id}`,
        kind: 'todo',
        title,
        body: dueWords(dueAt, reader),
        source: { task_id: id },
      })),
    ...(coming.length
      ? [
          {
            id: 'calendar',
            kind: 'calendar',
            title: digestWords(reader.language).comingUp,
            items: coming.map(({ title, startAt }) => ({ when: dueWords(startAt, reader), title })),
            prompt: digestWords(reader.language).prepare,
          },
        ]
      : []),
    ...cards
      .filter((one) => isOwn(one) && (one.readyAt ?? 0) <= Date.now())
      .map(({ accountId: _account, readyAt: _ready, ...card }) => card),
  ].filter(isShown);
}
