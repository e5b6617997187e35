/*
 * Words the time of a post or comment: postTime gives a short label that changes with age,
 * postDate the day and clock time. Both return an empty text when the time can't be read. Counts
 * and file types get their labels here as well.
 */
import { dayAndClock } from '@/conversations/chatTimes';
import { dayName } from '@/i18n/days';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { calendarDay } from '@/i18n/localClock';
import { getUiLanguage } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import { type CommunityStrings, fill } from './communityStrings';

const MINUTE_MS = 60_000;
const HOUR = 60;
const DAY = 24 * HOUR;

type Time = string | null | undefined;

/** How long ago something was written, as its day after that. */
export function postTime(time: Time, strings: CommunityStrings, now = new Date()): string {
  const at = parseTs(time);
  if (!at) return '';
  // Rounded down, so 0.9 minutes give 0. A time in the future gives a negative number and also
  // ends as "just now".
  const minutes = Math.floor((now.getTime() - at.getTime()) / MINUTE_MS);
  if (minutes < 1) return strings.justNow;
  if (minutes < HOUR) return fill(strings.minutesAgo, { n: minutes });
  if (minutes < DAY) return fill(strings.hoursAgo, { n: Math.floor(minutes / HOUR) });
  const language = getUiLanguage();
  // Here the strings come from another language than the one chosen, so dayName words the day for
  // the chosen one instead of the numeric form below.
  if (copyLang(language) !== language) return dayName(at, language, now);
  const day = calendarDay(at);
  // The sample only supplies the length of a year with its hyphen. In 2026, "2026-03-04" is cut to
  // "03-04", while "2025-12-25" stays whole.
  const year = calendarDay(now).slice(0, '2026-'.length);
  return day.startsWith(year) ? day.slice(year.length) : day;
}

/** Day and time in full. */
export function postDate(time: Time, language: UiLanguage, now = new Date()): string {
  const at = parseTs(time);
  return at ? dayAndClock(at, language, now) : '';
}

export const postCount = (count: number, { posts, postsOne }: CommunityStrings): string =>
  count === 1 ? postsOne : fill(posts, { n: count });

/** What kind of file a post shows. */
export function fileTypeLabel(type: string | null | undefined, strings: CommunityStrings): string {
  if (type === 'image') return strings.typeImage;
  if (type === 'video') return strings.typeVideo;
  // Unknown and missing types share the general label.
  return type === 'document' ? strings.typeDocument : strings.typeOther;
}
