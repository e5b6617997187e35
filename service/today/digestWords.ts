/*
 * Turns schedules and points in time into short text in the reader's language. digestWords picks a
 * table of fixed phrases by language tag, and cadenceWords joins a phrase from that table with
 * weekday names from Intl and the schedule's own time of day. dueWords needs no table: it adds "Z"
 * to a time without a zone, so that it is parsed as UTC, and prints it in the reader's zone.
 * Nothing here keeps state between calls.
 */
import type { Schedule } from '../routines/schedule';

type Recurring = Extract<Schedule, { kind: 'recurring' }>;
/**
 * Keyed by the units a recurring schedule can have, so a unit added to Schedule fails to compile
 * here until each language has a phrase for it.
 */
type EachUnit = Readonly<Record<Recurring['every'], string>>;

type DigestWords = {
  each: EachUnit;
  /** With "#" for the number. */
  eachFew: EachUnit;
  workdays: string;
  comingUp: string;
  prepare: string;
};

const ENGLISH: DigestWords = {
  each: {
    minute: 'Every minute',
    hour: 'Every hour',
    day: 'Every day',
    week: 'Every week',
    month: 'Every month',
  },
  eachFew: {
    minute: 'Every # minutes',
    hour: 'Every # hours',
    day: 'Every # days',
    week: 'Every # weeks',
    month: 'Every # months',
  },
  workdays: 'Weekdays',
  comingUp: 'What is coming up',
  prepare: 'What do I have to prepare for my appointments?',
};

/**
 * Keys are matched exactly, with no step from a region to its base language: "es" finds its table,
 * while "es-MX" or "pt" gets the English one. Partial makes a lookup possibly undefined, so the
 * compiler insists on the fallback in digestWords.
 */
const DIGEST_WORDS: Readonly<Partial<Record<string, DigestWords>>> = {
  'zh-CN': {
    each: { minute: '每分钟', hour: '每小时', day: '每天', week: '每周', month: '每月' },
    eachFew: { minute: '每 # 分钟', hour: '每 # 小时', day: '每 # 天', week: '每 # 周', month: '每 # 个月' },
    workdays: '工作日',
    comingUp: '接下来的日程',
    prepare: '我接下来的日程需要准备什么？',
  },
  'zh-TW': {
    each: { minute: '每分鐘', hour: '每小時', day: '每天', week: '每週', month: '每月' },
    eachFew: { minute: '每 # 分鐘', hour: '每 # 小時', day: '每 # 天', week: '每 # 週', month: '每 # 個月' },
    workdays: '工作日',
    comingUp: '接下來的行程',
    prepare: '我接下來的行程需要準備什麼？',
  },
  ja: {
    each: { minute: '毎分', hour: '毎時', day: '毎日', week: '毎週', month: '毎月' },
    eachFew: { minute: '#分ごと', hour: '#時間ごと', day: '#日ごと', week: '#週間ごと', month: '#か月ごと' },
    workdays: '平日',
    comingUp: 'これからの予定',
    prepare: 'これからの予定のために何を準備すればいいですか？',
  },
  ko: {
    each: { minute: '매분', hour: '매시간', day: '매일', week: '매주', month: '매월' },
    eachFew: { minute: '#분마다', hour: '#시간마다', day: '#일마다', week: '#주마다', month: '#개월마다' },
    workdays: '평일',
    comingUp: '다가오는 일정',
    prepare: '다가오는 일정을 위해 무엇을 준비해야 하나요?',
  },
  es: {
    each: {
      minute: 'Cada minuto',
      hour: 'Cada hora',
      day: 'Cada día',
      week: 'Cada semana',
      month: 'Cada mes',
    },
    eachFew: {
      minute: 'Cada # minutos',
      hour: 'Cada # horas',
      day: 'Cada # días',
      week: 'Cada # semanas',
      month: 'Cada # meses',
    },
    workdays: 'Días hábiles',
    comingUp: 'Próximas citas',
    prepare: '¿Qué tengo que preparar para mis citas?',
  },
  'pt-BR': {
    each: {
      minute: 'A cada minuto',
      hour: 'A cada hora',
      day: 'Todos os dias',
      week: 'Toda semana',
      month: 'Todo mês',
    },
    eachFew: {
      minute: 'A cada # minutos',
      hour: 'A cada # horas',
      day: 'A cada # dias',
      week: 'A cada # semanas',
      month: 'A cada # meses',
    },
    workdays: 'Dias úteis',
    comingUp: 'Próximos compromissos',
    prepare: 'O que preciso preparar para meus compromissos?',
  },
  id: {
    each: {
      minute: 'Setiap menit',
      hour: 'Setiap jam',
      day: 'Setiap hari',
      week: 'Setiap minggu',
      month: 'Setiap bulan',
    },
    eachFew: {
      minute: 'Setiap # menit',
      hour: 'Setiap # jam',
      day: 'Setiap # hari',
      week: 'Setiap # minggu',
      month: 'Setiap # bulan',
    },
    workdays: 'Hari kerja',
    comingUp: 'Acara mendatang',
    prepare: 'Apa yang harus saya siapkan untuk acara mendatang?',
  },
  vi: {
    each: { minute: 'Mỗi phút', hour: 'Mỗi giờ', day: 'Hằng ngày', week: 'Hằng tuần', month: 'Hằng tháng' },
    eachFew: {
      minute: 'Mỗi # phút',
      hour: 'Mỗi # giờ',
      day: 'Mỗi # ngày',
      week: 'Mỗi # tuần',
      month: 'Mỗi # tháng',
    },
    workdays: 'Ngày làm việc',
    comingUp: 'Lịch sắp tới',
    prepare: 'Tôi cần chuẩn bị gì cho lịch sắp tới?',
  },
};

export type Reader = { language: string; zone: string };

export const digestWords = (language: string): DigestWords => DIGEST_WORDS[language] ?? ENGLISH;

/** A schedule as text, such as "Every 2 weeks Tue, Fri 07:15". */
export function cadenceWords(schedule: Schedule, language: string): string | null {
  // A one-off schedule has no cadence; callers must handle the null.
  if (schedule.kind === 'once') return null;
  const { every, interval, weekdays = [], time = '' } = schedule;
  const { each, eachFew } = digestWords(language);
  // Sorting a copy leaves the schedule's own array as it was and makes the order of the days
  // irrelevant: [5, 1, 3, 2, 4] also joins to "1,2,3,4,5". With an interval of 2 the days are
  // listed one by one instead, because "Weekdays" alone would hide the skipped week.
  const isWorkWeek = every === 'week' && interval === 1 && [...weekdays].sort().join() === '1,2,3,4,5';
  if (isWorkWeek) return `${digestWords(language).workdays} ${time}`;
  // Every 2 weeks gives "Every # weeks" with "#" replaced, so "Every 2 weeks"; an interval of 1
  // takes the phrase without a number.
  const repeats = interval > 1 ? eachFew[every].replace('#', String(interval)) : each[every];
  // The sample dates below are midnights in UTC, so the formatter must use UTC too: in a zone west
  // of it, each would print as the day before. An empty language tag would make Intl throw, hence
  // the fallback to "en".
  const dayName = new Intl.DateTimeFormat(language || 'en', { weekday: 'short', timeZone: 'UTC' });
  // 1 January 2024 was a Monday.
  const days = [...weekdays].sort().map((day) => dayName.format(Date.UTC(2024, 0, day)));
  // The "unit" type lists without a word for "and", as in "Tue, Fri". No weekdays give an empty
  // string, which the filter below removes.
  const listed = new Intl.ListFormat(language || 'en', { type: 'unit', style: 'short' }).format(days);
  // Dropping empty parts avoids stray spaces: a daily schedule at 07:15 without weekdays becomes
  // "Every day 07:15".
  return [repeats, listed, time].filter(Boolean).join(' ');
}

/** A time in the reader's zone, such as "Dec 25, 08:58". */
export const dueWords = (at: string, { language, zone }: Reader): string =>
  new Intl.DateTimeFormat(language || 'en', {
    month: 'short',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
    timeZone: zone,
  }).format(Date.parse(`${at}Z`));
