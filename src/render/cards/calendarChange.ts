/*
 * Turns a calendar event into one line of text and the date of its first day. Start and end are
 * parsed first, then days and hours are written separately and joined, leaving out empty parts.
 */
import { CLOCK, type DateFields, dateFormatter } from '@/i18n/dateFormatters';
import type { UiLanguage } from '@/i18n/languages';
import { calendarDay } from '@/i18n/localClock';
import { parseTs } from '@/lib/timestamps';
import type { CalendarBody } from '@/render/markup/cardTags';

type Event = CalendarBody['event'];

const DAY: DateFields = { month: 'short', day: 'numeric', weekday: 'short' };

/** All-day events are read as UTC, so that their date is the same in every time zone. */
function timeOf(written: string | null | undefined, allDay: boolean): Date | null {
  // `day` stays undefined for a timed event or when no date is found: then the whole text is
  // parsed.
  const [day] = (allDay && /\d{4}-\d{2}-\d{2}/.exec(written ?? '')) || [];
  return parseTs(day ?? written);
}

/** An event that ends at midnight doesn't last into the next day. */
const lastDay = (end: Date) => new Date(end.getTime() - 1);

export function eventTime(
  { start_at, end_at, all_day, location }: Event,
  language: UiLanguage,
  allDay: string,
) {
  const start = timeOf(start_at, all_day === true);
  // Without a readable start there is nothing to show, while a missing end only shortens the text.
  if (!start) return null;
  const zone = all_day ? 'UTC' : null;
  const write = (fields: DateFields, time: Date) => dateFormatter(language, fields, zone)?.format(time) ?? '';
  const dayOf = (time: Date) =>
    all_day ? time.toISOString().slice(0, '2026-03-05'.length) : calendarDay(time);
  const end = timeOf(end_at, all_day === true);
  const date = dayOf(start);
  // An all-day event from 5 March to 7 March gets 6 March as its end day. An end equal to the
  // start is left out first, as one millisecond less would fall on the day before.
  const endDay = end && end > start && dayOf(lastDay(end)) !== date ? write(DAY, lastDay(end)) : '';

  const days = [write(DAY, start), all_day && endDay].filter(Boolean).join(' – ');
  const endTime = end && [endDay, write(CLOCK, end)].filter(Boolean).join(', ');
  const hours = [write(CLOCK, start), endTime].filter(Boolean).join(' – ');
  return { text: [days, all_day ? allDay : hours, location].filter(Boolean).join(' · '), date };
}
