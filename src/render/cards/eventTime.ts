import { CLOCK, type DateFields, dateFormatter } from '@/i18n/dateFormatters';
import type { UiLanguage } from '@/i18n/languages';
import { calendarDay } from '@/i18n/localClock';
import { joinWithDots } from '@/lib/joinWithDots';
import { parseTs } from '@/lib/timestamps';
import type { CalendarBody } from '@/render/markup/cardTags';

type Event = CalendarBody['event'];

const DAY: DateFields = { month: 'short', day: 'numeric', weekday: 'short' };

/** All-day events are read as UTC, so that their date is the same in every time zone. */
function parseTime(timestamp: string | null | undefined, isAllDay: boolean): Date | null {
  const date = isAllDay ? /\d{4}-\d{2}-\d{2}/.exec(timestamp ?? '')?.[0] : undefined;
  return parseTs(date ?? timestamp);
}

/** An event that ends at midnight doesn't last into the next day. */
const lastDay = (end: Date) => new Date(end.getTime() - 1);

/** `text`: when and where the event takes place. `date`: its first day, "2026-03-05". */
export function eventTime(
  { start_at, end_at, all_day, location }: Event,
  language: UiLanguage,
  allDayLabel: string,
) {
  const start = parseTime(start_at, all_day === true);
  if (!start) return null;
  /** Null is the time zone of the device. */
  const timeZone = all_day ? 'UTC' : null;
  const format = (fields: DateFields, time: Date) =>
    dateFormatter(language, fields, timeZone)?.format(time) ?? '';
  const dayOf = (time: Date) =>
    all_day ? time.toISOString().slice(0, '2026-03-05'.length) : calendarDay(time);
  const end = parseTime(end_at, all_day === true);
  const date = dayOf(start);
  const endDay = end && end > start && dayOf(lastDay(end)) !== date ? format(DAY, lastDay(end)) : '';

  const days = [format(DAY, start), all_day && endDay].filter(Boolean).join(' – ');
  const endTime = end && [endDay, format(CLOCK, end)].filter(Boolean).join(', ');
  const hours = [format(CLOCK, start), endTime].filter(Boolean).join(' – ');
  return { text: joinWithDots(days, all_day ? allDayLabel : hours, location), date };
}
