import { dayName, daysSince } from '@/i18n/days';
import { inlineCopy, inlineFmt } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';

const MINUTE_MS = 60_000;

const WORDS = inlineCopy({
  en: {
    now: 'Just now',
    minutes: (count: number) => inlineFmt('{{0}}m ago', [count]),
    hours: (count: number) => inlineFmt('{{0}}h ago', [count]),
    yesterday: 'Yesterday',
  },
  'zh-CN': {
    now: '刚刚',
    minutes: (count: number) => `${count} 分钟前`,
    hours: (count: number) => `${count} 小时前`,
    yesterday: '昨天',
  },
  'zh-TW': {
    now: '剛剛',
    minutes: (count: number) => `${count} 分鐘前`,
    hours: (count: number) => `${count} 小時前`,
    yesterday: '昨天',
  },
});

/** A short age such as "5m ago"; "" when `time` is 0. */
export function relTime(time: number, language: UiLanguage): string {
  if (!time) return '';
  const words = WORDS[copyLang(language)];
  const minutes = Math.floor((Date.now() - time) / MINUTE_MS);
  if (minutes < 1) return words.now;
  if (minutes < 60) return words.minutes(minutes);
  const date = new Date(time);
  const days = daysSince(date);
  if (days <= 0) return words.hours(Math.floor(minutes / 60));
  return days === 1 ? words.yesterday : dayName(date, language);
}
