/**
 * Gives each seeded routine a fixed id and holds the results that three of them have already
 * delivered. The number is padded to twelve digits, so 11 yields an id ending in 000000000011, the
 * same after every start.
 */
const routineId = (number: number) => `d0000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

export const SEEDED_ROUTINES = {
  news: routineId(1),
  rent: routineId(2),
  harbour: routineId(3),
  backup: routineId(4),
  tickets: routineId(5),
  stretch: routineId(6),
  lisbon: routineId(7),
  parcel: routineId(8),
  birds: routineId(9),
  hull: routineId(10),
  ofCleo: routineId(11),
} as const;

/**
 * Depends on nothing but the run id: run-news becomes sched:run-news, so it can be computed again
 * instead of stored.
 */
export const resultId = (runId: string) => `sched:${runId}`;

export const SEEDED_RESULTS = {
  news: {
    runId: 'run-news',
    title: 'News at eight',
    text: 'Three things happened while you slept.',
    hoursAgo: 20,
  },
  rent: {
    runId: 'run-rent',
    title: 'Rent and bills',
    text: 'The rent is due on Friday. Shall I prepare the transfer of 840 €?',
    hoursAgo: 5,
  },
  tickets: {
    runId: 'run-tickets',
    title: 'Concert tickets',
    text: 'There are tickets again. The shop wants to know whether you are a person.',
    hoursAgo: 7,
  },
} as const;
