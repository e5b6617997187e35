/*
 * Describes routines and their runs and builds the state that a fresh service starts with. Two
 * small builders fill in whatever a seed leaves out, and a third turns a seeded result into the
 * fields of a run. Times are counted from the moment of the call, so the data looks equally recent
 * whenever the service starts. Runs point to their routine by id, and three of them also point to
 * a seeded chat and to a message whose id comes from the run.
 */
import { ANNA, CLEO } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { DAY, HOUR } from '../core/time';
import { nextRun, type Schedule } from './schedule';
import { resultId, SEEDED_RESULTS, SEEDED_ROUTINES } from './seedIds';

export type Routine = {
  id: string;
  accountId: string;
  /** The start from which intervals are counted. */
  madeAt: number;
  title: string;
  prompt: string;
  status: 'active' | 'paused' | 'done';
  schedule: Schedule;
  timezone: string;
  /**
   * Null while nothing is planned, as for the seeded routines that are paused or done.
   */
  nextRunAt: number | null;
  run_location: string;
  skill_id: string | null;
  model: string | null;
  reasoning_effort: string | null;
  project_id: string | null;
  connector_ids: string[] | null;
  skip_confirmations: boolean;
  context_mode: 'standalone' | 'thread';
  deliver_conversation_id: string | null;
  notify: 'always' | 'changes';
};

export type Run = {
  id: string;
  routineId: string;
  status: 'running' | 'done' | 'failed' | 'needs_user';
  /**
   * Milliseconds since the epoch, like the other times here.
   */
  startedAt: number;
  location: string;
  reason: string | null;
  error: string | null;
  output: string | null;
  conversationId: string | null;
  messageId: string | null;
  /** Whether the run waits for an answer in the chat or for help on the screen. */
  handle: 'reply' | 'screen';
};

type RoutinesState = {
  routines: Routine[];
  /** Newest first. */
  runs: Run[];
};

/**
 * Covers the fields that a new routine may leave open. Id, account, creation time, title, prompt
 * and schedule are missing on purpose: they have no sensible common value and must come from
 * whoever spreads this.
 */
export const ROUTINE_DEFAULTS = {
  status: 'active',
  timezone: 'UTC',
  nextRunAt: null,
  run_location: 'cloud',
  skill_id: null,
  model: null,
  reasoning_effort: null,
  project_id: null,
  connector_ids: null,
  skip_confirmations: false,
  context_mode: 'standalone',
  deliver_conversation_id: null,
  notify: 'always',
} as const;

/**
 * Cuts the ISO string down to its first ten characters, which is the date in UTC. Negative numbers
 * lie in the past: -2 gives the day before yesterday.
 */
const dayAfter = (days: number) => new Date(Date.now() + days * DAY).toISOString().slice(0, 10);

export function seedRoutines(): RoutinesState {
  // In an hour, so that no seeded routine runs while somebody looks at a fresh service.
  const firstAt = Date.now() + HOUR;
  // The given fields are spread last and therefore win over the defaults and over the computed
  // next run. A given status also suppresses the computation, which is why the paused and the
  // finished routine have no next run, while backup changes only its location and keeps the
  // computed one.
  const routine = (
    id: string,
    title: string,
    prompt: string,
    schedule: Schedule,
    given: Partial<Routine> = {},
  ): Routine => {
    // Ten days back, so a routine with an interval, such as backup with its 3 days, already has a
    // past from which nextRun can count.
    const madeAt = Date.now() - 10 * DAY;
    return {
      ...ROUTINE_DEFAULTS,
      id,
      accountId: ANNA,
      madeAt,
      title,
      prompt,
      schedule,
      nextRunAt: given.status ? null : nextRun(schedule, ROUTINE_DEFAULTS.timezone, madeAt, firstAt),
      ...given,
    };
  };
  // The id takes the last two characters of the routine's id: harbour has number 3 and gets
  // run-03. That stays unique only while a routine has a single seeded run and the numbers stay
  // below 100. Fields in the last argument replace any of these, including the id.
  const run = (routineId: string, ago: number, given: Partial<Run>): Run => ({
    id: `run-${routineId.slice(-2)}`,
    routineId,
    status: 'done',
    startedAt: Date.now() - ago,
    location: 'cloud',
    reason: null,
    error: null,
    output: null,
    conversationId: null,
    messageId: null,
    handle: 'reply',
    ...given,
  });
  // Meant to be spread into a run, where its id replaces the numbered one: rent gets run-rent
  // instead of run-02. The message id must come from the same run id, or the run and its message
  // would no longer match.
  const result = ({ runId, text }: (typeof SEEDED_RESULTS)[keyof typeof SEEDED_RESULTS]) => ({
    id: runId,
    output: text,
    messageId: resultId(runId),
  });

  const { news, rent, harbour, backup, tickets, stretch, lisbon, parcel, birds, hull, ofCleo } =
    SEEDED_ROUTINES;
  // Spread first in each schedule, so that an interval named after it wins: backup ends up with 3,
  // news keeps 1.
  const repeat = { kind: 'recurring', interval: 1 } as const;
  // The runs are not sorted here, so their written order has to keep the newest first: they began
  // 5, 7, 20, 30 and 48 hours ago. Whoever changes an hoursAgo may have to move its entry.
  return {
    routines: [
      routine(news, 'News at eight', 'Tell me what happened over night.', {
        ...repeat,
        every: 'day',
        time: '08:00',
      }),
      routine(rent, 'Rent and bills', 'Look what has to be paid this week.', {
        ...repeat,
        every: 'week',
        weekdays: [1, 4],
        time: '18:00',
      }),
      routine(harbour, 'Boats in the harbour', 'Count the boats.', {
        ...repeat,
        every: 'month',
        monthday: 15,
        time: '09:00',
      }),
      routine(
        backup,
        'Backup of the photos',
        'Copy the new photos to the attic.',
        { ...repeat, every: 'day', interval: 3, time: '22:30' },
        { run_location: 'my_computer' },
      ),
      routine(tickets, 'Concert tickets', 'See whether there are tickets again.', {
        ...repeat,
        every: 'hour',
        interval: 2,
      }),
      routine(stretch, 'Time to stretch', 'Send me one exercise.', {
        ...repeat,
        every: 'week',
        weekdays: [1, 2, 3, 4, 5],
        time: '15:00',
      }),
      routine(
        lisbon,
        'Check in for Lisbon',
        'Check in for the flight and save the boarding pass.',
        { kind: 'once', at: `${dayAfter(9)}T09:00:00` },
        { status: 'paused', timezone: 'Pacific/Auckland' },
      ),
      routine(
        parcel,
        'Where is the parcel?',
        'Ask the carrier.',
        { kind: 'once', at: `${dayAfter(-2)}T10:00:00` },
        { status: 'done' },
      ),
      routine(birds, 'Count the birds', 'Ask the station how many a heron shares the bank with.', {
        ...repeat,
        every: 'week',
        interval: 2,
        weekdays: [2, 5],
        time: '07:15',
      }),
      routine(hull, 'Oil for the hull', 'Remind me to oil the boat.', {
        ...repeat,
        every: 'month',
        interval: 3,
        monthday: 1,
        time: '10:00',
      }),
      routine(
        ofCleo,
        'Move of the day',
        'Remind me of my chess game.',
        { ...repeat, every: 'day', time: '19:00' },
        { accountId: CLEO },
      ),
    ],
    runs: [
      run(rent, SEEDED_RESULTS.rent.hoursAgo * HOUR, {
        ...result(SEEDED_RESULTS.rent),
        status: 'needs_user',
        conversationId: SEEDED_CHATS.needyRoutine,
      }),
      run(tickets, SEEDED_RESULTS.tickets.hoursAgo * HOUR, {
        ...result(SEEDED_RESULTS.tickets),
        status: 'needs_user',
        handle: 'screen',
        conversationId: SEEDED_CHATS.ticketsRoutine,
      }),
      run(news, SEEDED_RESULTS.news.hoursAgo * HOUR, {
        ...result(SEEDED_RESULTS.news),
        conversationId: SEEDED_CHATS.routine,
      }),
      run(harbour, 30 * HOUR, { status: 'failed', error: 'The page of the harbour office did not load.' }),
      run(parcel, 2 * DAY, { output: 'It arrives today between two and four.' }),
    ],
  };
}
