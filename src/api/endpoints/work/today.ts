import { path, withFormQuery, withQuery } from '@/api/request/callPaths';
import { get, post } from '@/api/request/calls';
import {
  anything,
  flag,
  id,
  instructionText,
  list,
  member,
  nameText,
  number,
  otherwise,
  type Read,
  record,
  text,
} from '@/lib/readers';

const calendarEvent = record(
  { id },
  { title: text, start_at: text, end_at: text, deleted_at: text, external_provider: text },
);

const task = record({ id }, { title: text, due_at: text, status: text });

const pulseCard = record(
  { id },
  {
    /** "followup", "calendar", "memory", "topic", "todo" or "task_run". */
    kind: text,
    title: nameText,
    body: text,
    items: list(record({}, { when: text, cadence: text, title: text })),
    prompt: instructionText,
    source: record({}, { task_id: id }),
  },
);
export type PulseCard = Read<typeof pulseCard>;

const agendaEntry = record(
  { id },
  {
    title: text,
    at: text,
    text,
    state: text,
    paused: flag,
    /** How many runs the entry stands for. */
    count: number,
    running: flag,
    once: flag,
    cadence: text,
    /** Where the run waits for the user: "screen" or "reply". */
    handle: text,
    conversation_id: id,
    message_id: id,
    run_id: id,
    task_id: id,
  },
);
export type AgendaEntry = Read<typeof agendaEntry>;

const todayPulse = record(
  {},
  {
    date: text,
    generating: flag,
    cards: list(pulseCard),
    agenda: record(
      {},
      {
        /** Entries that wait for the user. */
        needs: list(agendaEntry),
        items: list(agendaEntry),
        upcoming: list(agendaEntry),
        /** Runs without news. */
        quiet: record({}, { count: number }),
      },
    ),
  },
);
export type TodayPulse = Read<typeof todayPulse>;

/**
 * Has no `agenda`, so code that shows a pulse must cope with a missing one.
 */
const EMPTY_PULSE: TodayPulse = { date: '', generating: false, cards: [] };

export const todayCalls = {
  // The fallback sits inside `member`, so it covers the value of `events`, not the object around
  // it.
  getCalendarEvents: (start: string, end: string) =>
    get(
      withFormQuery('/calendar/events', { start, end }),
      member('events', otherwise(list(calendarEvent), [])),
    ),
  // Without arguments this asks for pending tasks in the view "all" with the language zh-CN;
  // callers that need another language must pass `lang`.
  getTasks: (status = 'pending', view = 'all', lang = 'zh-CN') =>
    get(withQuery('/tasks', { status, view, lang }), otherwise(list(task), [])),
  getTodayPulse: (language: string, refresh = false) =>
    get(withQuery('/today/pulse', { language, refresh }), otherwise(todayPulse, EMPTY_PULSE)),
  dismissTodayPulseCard: (cardId: string) => post('/today/pulse/dismiss', { card_id: cardId }, anything),
  // In fetch, `keepalive` lets a request outlive the page that sent it.
  setTodayTodo: (taskId: string, status: 'done' | 'cancelled') =>
    post(path`/today/todos/${taskId}`, { status }, anything, { keepalive: true }),
};
