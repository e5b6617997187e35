import { daysSince } from '@/conversations/timeLabels';

/** In the order in which lists show them. */
export const DATE_BUCKETS = ['today', 'yesterday', 'week', 'month', 'older'] as const;
export type DateBucket = (typeof DATE_BUCKETS)[number];

/** How long ago something was, by the calendar of this device. 0 is no time: nobody knows. */
export function dateBucket(time: number): DateBucket {
  const days = time ? daysSince(new Date(time)) : Number.POSITIVE_INFINITY;
  if (days <= 0) return 'today';
  if (days === 1) return 'yesterday';
  if (days < 7) return 'week';
  return days < 30 ? 'month' : 'older';
}
