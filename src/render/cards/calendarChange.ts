import { calendarDay, parseTs } from '@/lib/timestamps';
import type { CalendarBody } from './cardTags';

type Event = CalendarBody['event'];

/** A whole day is the day as it is written, wherever one reads it. */
function startOf({ start_at, all_day }: Event): Date | null {
  const [, year, month, day] = (all_day && /^\s*(\d{4})-(\d{2})-(\d{2})/.exec(start_at ?? '')) || [];
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : parseTs(start_at);
}

/** When an event is, in words and as the day to open; null for one without a readable start. */
export function eventTime(event: Event, language: string, allDay: string) {
  const start = startOf(event);
  if (!start) return null;
  const day = new Intl.DateTimeFormat(language, { month: 'short', day: 'numeric', weekday: 'short' });
  const clock = new Intl.DateTimeFormat(language, { hour: '2-digit', minute: '2-digit' });
  const end = parseTs(event.end_at);
  const hours = [start, end].flatMap((time) => (time ? [clock.format(time)] : [])).join(' – ');
  return {
    text: [day.format(start), event.all_day ? allDay : hours, event.location].filter(Boolean).join(' · '),
    date: calendarDay(start),
  };
}
