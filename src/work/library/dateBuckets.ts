import { asSeenHere } from '@/i18n/localClock';

/** In the order in which lists show them. */
export const DATE_BUCKETS = ['today', 'yesterday', 'week', 'month', 'older'] as const;
export type DateBucket = (typeof DATE_BUCKETS)[number];

/** How many days ago the first day of each was. */
const REACH = { today: 0, yesterday: 1, week: 6, month: 29 } as const;

/** Where the buckets begin on the calendar of this device. A list works it out once for all its rows. */
export function bucketStarts(now = new Date()) {
  const here = asSeenHere(now);
  const midnight = (daysAgo: number) =>
    new Date(here.getFullYear(), here.getMonth(), here.getDate() - daysAgo).getTime();
  return {
    today: midnight(REACH.today),
    yesterday: midnight(REACH.yesterday),
    week: midnight(REACH.week),
    month: midnight(REACH.month),
    older: Number.NEGATIVE_INFINITY,
  };
}

/** How long ago something was. 0 is no time: nobody knows. */
export function dateBucket(time: number, starts = bucketStarts()): DateBucket {
  const here = time && asSeenHere(new Date(time)).getTime();
  return (here && DATE_BUCKETS.find((bucket) => here >= starts[bucket])) || 'older';
}
