/*
 * Finds a recurring schedule in free text with word patterns for nine languages. One function
 * tells whether the text names a schedule at all, and the other builds one, filling gaps with
 * defaults. The second does not look for spelled-out times, so ask the first one before relying on
 * its result. Building goes in a fixed order: the clock time is found and cut out, and the rest is
 * searched for weekdays, a unit and a count.
 */
import type { Schedule } from './schedule';

type Recurring = Extract<Schedule, { kind: 'recurring' }>;

const LANGUAGES = ['en', 'zh-CN', 'zh-TW', 'ja', 'ko', 'es', 'pt-BR', 'id', 'vi'];

/**
 * Lowercase weekday names by day, with Monday at index 0. Both the date and the formatter use UTC,
 * so the server's own time zone can't shift a name to the next day.
 */
const DAYS = [1, 2, 3, 4, 5, 6, 7].map((day) =>
  LANGUAGES.flatMap((language) => {
    const nameOf = (weekday: 'long' | 'short') =>
      // 1 January 2024 was a Monday.
      new Intl.DateTimeFormat(language, { weekday, timeZone: 'UTC' }).format(Date.UTC(2024, 0, day));
    // People omit the "-feira" of Portuguese. Short names are ambiguous except in Chinese.
    const names = [nameOf('long').split('-')[0] ?? '', language.startsWith('zh') ? nameOf('short') : ''];
    return names.filter(Boolean).map((name) => name.toLowerCase());
    // In Indonesian "minggu" means Sunday and week.
  }).filter((name) => name !== 'minggu'),
);
const WORKDAYS = /weekday|workday|dias? úte?i[sl]|días? laborab|hari kerja|ngày làm việc|工作日|平日|평일/;

/**
 * The order matters, as the first pattern that matches wins, wherever it stands in the text. "at
 * 7:30" would also match the third pattern, which would lose the minutes. The lookaheads in the
 * second keep durations such as "2時間" from being read as two o'clock.
 */
const CLOCK = [
  /([01]?\d|2[0-3])[:：.h]([0-5]\d)/,
  /([01]?\d|2[0-3])\s*(?:[點点]|時(?!間)|시(?!간))\s*(?:([0-5]\d)\s*[分분])?/,
  /(?:\bat|às|a las|jam|pukul|lúc)\s+([01]?\d|2[0-3])\b(?:\s*(?:horas|giờ))?/,
  /([01]?\d|2[0-3])\s*(?:h\b|[ap]\.?m\b|giờ (?=sáng|chiều|tối))/,
];
const AFTER_NOON = /\dp\.?m|\d p\.?m|下午|晚上|午後|오후|저녁|tarde|noite|noche|sore|malam|chiều|tối/;

/** The first match counts. */
const UNITS: readonly (readonly [every: Recurring['every'], words: RegExp])[] = [
  ['minute', /(\d+)?\s*(?:minut|menit|phút|分|분)/],
  ['hour', /(\d+)?\s*(?:hour|hora|jam|giờ|小[时時]|時間|시간)/],
  ['month', /(\d+)?\s*(?:month|\bm[eê]s|bulan|tháng|[个個か]?月|개월|매월|매달)/],
  ['week', /(\d+)?\s*(?:week|seman|minggu|tuần|[周週주])/],
  ['day', /(\d+)\s*(?:day|d[ií]a|hari|ngày|[天日일])/],
];

const DAILY = /\bday|daily|d[ií]as?\b|diari|hari\b|ngày|[天日早晚晨]|매일|아침|morning|evening|night|noon/;

/** Spelled-out times aren't understood: no time is better than a wrong one. */
const SPELLED_CLOCK =
  /\b(?:at|past|to) (?:one|two|three|four|five|six|seven|eight|nine|ten|eleven|twelve|half|noon|midnight)\b|[一二两兩三四五六七八九十][点點時]/;

export function hasSchedule(words: string): boolean {
  const asked = words.toLowerCase();
  if (SPELLED_CLOCK.test(asked)) return false;
  const patterns = [DAILY, WORKDAYS, ...CLOCK, ...UNITS.map(([, pattern]) => pattern)];
  return patterns.some((one) => one.test(asked)) || DAYS.flat().some((name) => asked.includes(name));
}

/** The schedule in a text, by default every day at nine. */
export function askedSchedule(words: string): Recurring {
  const asked = words.toLowerCase();
  const clock = CLOCK.map((pattern) => pattern.exec(asked)).find((found) => found !== null);
  const hour = Number(clock?.[1] ?? 9);
  // Only hours below 12 are moved, so "12 pm" stays 12:00. The words for afternoon may stand
  // anywhere in the text, and they move the default hour as well.
  const time = [hour < 12 && AFTER_NOON.test(asked) ? hour + 12 : hour, Number(clock?.[2] ?? 0)]
    .map((part) => String(part).padStart(2, '0'))
    .join(':');
  // Without the cut, "às 8 horas" would also be read as a unit of hours, and its 8 as a count.
  const rest = clock ? asked.replace(clock[0], ' ') : asked;

  const named = DAYS.flatMap((names, index) => (names.some((name) => rest.includes(name)) ? index + 1 : []));
  const weekdays = WORKDAYS.test(rest) ? [1, 2, 3, 4, 5] : named;
  // Month is tried before day, so "月15日" is the 15th of a month and not every 15 days. A day
  // without a number matches no unit and ends in the default.
  const [unit, found] = UNITS.map(([every, pattern]) => [every, pattern.exec(rest)] as const).find(
    ([, match]) => match !== null,
  ) ?? ['day', null];
  // A named weekday makes the schedule weekly whatever unit was found, but the count found with
  // the unit still applies.
  const every = weekdays.length ? 'week' : unit;
  const interval = Math.min(Math.max(Number(found?.[1] ?? 1), every === 'minute' ? 5 : 1), 365);

  const schedule = { kind: 'recurring', every, interval } as const;
  if (every === 'minute' || every === 'hour') return schedule;
  if (every === 'week') return { ...schedule, time, weekdays: weekdays.length ? weekdays : [1] };
  if (every === 'day') return { ...schedule, time };
  // The unit and its count are removed first: "3 meses" leaves no number and gives day 1, while
  // "月15日" leaves 15.
  const day = Number(/\d+/.exec(rest.replace(found?.[0] ?? '', ' '))?.[0] ?? 1);
  return { ...schedule, time, monthday: Math.min(Math.max(day, 1), 31) };
}
