/*
 * Defines what the daily digest, the to-do list and the calendar are built from, and creates its
 * first content. The times of to-dos and events are strings from serverTime, while a card's
 * readyAt is a number in milliseconds that is compared with Date.now(). Entries of all accounts
 * lie in the same lists, so code that reads them has to filter by accountId.
 */
import { ANNA } from '../account/seededAccounts';
import { DAY, HOUR, serverTime } from '../core/time';

type Todo = {
  id: string;
  accountId: string;
  title: string;
  /**
   * Has no zone suffix: the digest's text and the calendar route add "Z" to such strings before
   * parsing them.
   */
  dueAt: string;
  status: 'pending' | 'done' | 'cancelled';
};
type CalendarEvent = { id: string; accountId: string; title: string; startAt: string; endAt: string };
export type PulseCard = {
  id: string;
  accountId: string;
  kind: string;
  title: string;
  body?: string;
  prompt?: string;
  /** The digest is being written until then. */
  readyAt?: number;
};

type TodayState = {
  todos: Todo[];
  events: CalendarEvent[];
  cards: PulseCard[];
  /**
   * The day is part of an entry because a dismissal holds for one date. The dismiss route replaces
   * this array instead of changing it, so a reference kept elsewhere goes stale.
   */
  dismissed: { accountId: string; id: string; day: string }[];
  /** How many runs of routines found nothing new. */
  quietChecks: { accountId: string; count: number }[];
};

/**
 * A function, so that each call builds new arrays and sets the times relative to that moment.
 */
export const seedToday = (): TodayState => {
  // The dinner starts after 54 hours, which is 2 days and 6 hours, and ends after 2 days and 9
  // hours, so it lasts 3 hours.
  const inHours = (hours: number) => serverTime(Date.now() + hours * HOUR);
  return {
    todos: [
      { id: 'todo-1', accountId: ANNA, title: 'Water the plants', dueAt: inHours(20), status: 'pending' },
      {
        id: 'todo-2',
        accountId: ANNA,
        title: 'Call the harbour office',
        dueAt: inHours(44),
        status: 'pending',
      },
    ],
    events: [
      {
        id: 'event-1',
        accountId: ANNA,
        title: 'Dinner with Ben and Cleo',
        startAt: inHours(54),
        endAt: serverTime(Date.now() + 2 * DAY + 9 * HOUR),
      },
    ],
    cards: [
      {
        id: 'card-1',
        accountId: ANNA,
        kind: 'followup',
        title: 'The trip to Lisbon',
        body: 'You wanted to book a room.',
        prompt: 'Find me a room in Lisbon',
      },
      {
        id: 'card-2',
        accountId: ANNA,
        kind: 'memory',
        title: 'Cleo is allergic to nuts',
        body: 'She comes to dinner this week.',
        prompt: 'Suggest a dinner without nuts',
      },
      {
        id: 'card-3',
        accountId: ANNA,
        kind: 'topic',
        title: 'Sourdough',
        body: 'Cold nights slow the dough down.',
      },
    ],
    dismissed: [],
    quietChecks: [{ accountId: ANNA, count: 3 }],
  };
};
