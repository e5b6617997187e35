import { calendarDay, parseTs } from '@/lib/timestamps';
import type { CalendarBody } from './cardTags';

type Event = CalendarBody['event'];

/** A whole day is the day as it is written, wherever one reads it. */
function timeOf(written: string | null | undefined, allDay: boolean): Date | null {
  const [, year, month, day] = (allDay && /^\s*(\d{4})-(\d{2})-(\d{2})/.exec(written ?? '')) || [];
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : parseTs(written);
}

/** Midnight belongs to the day that it ends. */
const lastDay = (end: Date) => new Date(end.getTime() - 1);

/** When an event is, in words and as the day to open; null for one without a readable start. */
export function eventTime({ start_at, end_at, all_day, location }: Event, language: string, allDay: string) {
  const start = timeOf(start_at, all_day === true);
  if (!start) return null;
  const day = new Intl.DateTimeFormat(language, { month: 'short', day: 'numeric', weekday: 'short' });
  const clock = new Intl.DateTimeFormat(language, { hour: '2-digit', minute: '2-digit' });
  const end = timeOf(end_at, all_day === true);
  const date = calendarDay(start);
  const endDay = end && end > start && calendarDay(lastDay(end)) !== date ? day.format(lastDay(end)) : '';

  const days = [day.format(start), all_day && endDay].filter(Boolean).join(' – ');
  const endTime = end && [endDay, clock.format(end)].filter(Boolean).join(', ');
  const hours = [clock.format(start), endTime].filter(Boolean).join(' – ');
  return { text: [days, all_day ? allDay : hours, location].filter(Boolean).join(' · '), date };
}
