import { inLocalTimeZone } from '@/i18n/localClock';

export const DATE_BUCKETS = ['today', 'yesterday', 'week', 'month', 'older'] as const;
export type DateBucket = (typeof DATE_BUCKETS)[number];

const REACH = { today: 0, yesterday: 1, week: 6, month: 29 } as const;

export function bucketStarts(now = new Date()) {
  const here = inLocalTimeZone(now);
  const zoneShift = here.getTime() - now.getTime();
  const midnight = (daysAgo: number) =>
    new Date(here.getFullYear(), here.getMonth(), here.getDate() - daysAgo).getTime() - zoneShift;
  return {
    today: midnight(REACH.today),
    yesterday: midnight(REACH.yesterday),
    week: midnight(REACH.week),
    month: midnight(REACH.month),
    older: Number.NEGATIVE_INFINITY,
  };
}

export const dateBucket = (time: number, starts = bucketStarts()): DateBucket =>
  (time && DATE_BUCKETS.find((bucket) => time >= starts[bucket])) || 'older';
