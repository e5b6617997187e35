import { inLocalTimeZone } from '@/i18n/localClock';

export const DATE_BUCKETS = ['today', 'yesterday', 'week', 'month', 'older'] as const;
export type DateBucket = (typeof DATE_BUCKETS)[number];

/** How many days before today a section begins. */
const DAYS_BACK = { today: 0, yesterday: 1, week: 6, month: 29 } as const;

/** When each section begins, in milliseconds, by the user's own time zone. */
export function bucketStarts(now = new Date()) {
  const localNow = inLocalTimeZone(now);
  const zoneOffset = localNow.getTime() - now.getTime();
  const midnight = (daysAgo: number) =>
    new Date(localNow.getFullYear(), localNow.getMonth(), localNow.getDate() - daysAgo).getTime() -
    zoneOffset;
  return {
    today: midnight(DAYS_BACK.today),
    yesterday: midnight(DAYS_BACK.yesterday),
    week: midnight(DAYS_BACK.week),
    month: midnight(DAYS_BACK.month),
    older: Number.NEGATIVE_INFINITY,
  };
}

export const dateBucket = (time: number, starts = bucketStarts()): DateBucket =>
  (time && DATE_BUCKETS.find((bucket) => time >= starts[bucket])) || 'older';
